#pragma once

#include "base/clock.h"
#include "ui/screens/view_controller.h"

enum class PostSource { None = 0, Text = 1, Album = 2, Camera = 3 };

// Three round buttons that rise over the blurred window, one after the other.
class ShareEntranceViewController : public ui::ViewController {
public:
    static void show(Action<PostSource> chosen); // That is called once, while the panel leaves.

    explicit ShareEntranceViewController(Action<PostSource> chosen);

private:
    void viewDidLoad() override;
    void viewDidAppear() override;
    void addChoice(double x, const char *image, const QString &caption, PostSource source);
    void beginCloseAnimation(PostSource source);
    void moveChoice(int index, int turn, double top);

    const Action<PostSource> chosen_;
    QList<Ref<ui::View>> choices_; // Each a button with its caption.
    PostSource selected_ = PostSource::None;
    bool isClosing_ = false;
    Timer closeTimer_;
};
