#pragma once

#include "ui/controls/control.h"
#include "ui/screens/navigation_controller.h"
#include "ui/views/label.h"

// Looks like a sheet over the darkened screen, but is pushed, so that it can push screens itself.
// Subclasses fill content() in viewDidLoad(), and call the base in what else they override.
class VLFakePresentViewController : public ui::ViewController {
public:
    void showFrom(ui::ViewController &presenter); // Only from a screen inside a navigation controller.
    void hide();

protected:
    void setSheetTitle(const QString &title) { titleLabel_->setText(title); }
    ui::View &content() { return *content_; }

    void loadView() override;
    void viewWillAppear() override;
    void viewWillDisappear() override;

private:
    void buildSheet();
    void rise();

    const Ref<ui::Control> shadow_ = make<ui::Control>();
    const Ref<ui::View> sheet_ = make<ui::View>();
    const Ref<ui::Label> titleLabel_ = make<ui::Label>();
    const Ref<ui::View> content_ = make<ui::View>();
    ui::Image backdrop_;
    Weak<ui::NavigationController> navigation_; // A popped screen can't find it any more.
    bool wasBarHidden_ = false;
    bool hasRisen_ = false;
};
