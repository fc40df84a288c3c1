#pragma once

#include "ui/screens/view_controller.h"

// One photo of a review on the whole screen, to be deleted or saved.
class VLMyReviewImageVC : public ui::ViewController {
public:
    enum class Type { Delete = 0, Save = 1 };

    VLMyReviewImageVC(Type type, const ui::Image &image);

    void setImg_b(const QString &url) { img_b_ = url; } // Spare. A larger picture, shown once it has come.
    void setRemoveBlock(Action<> remove) { remove_ = std::move(remove); }

private:
    void viewDidLoad() override;
    void viewWillAppear() override { setBarHidden(true, ui::Animated::Yes); }

    void addBottomBar();
    void deleteImage();
    void offerToSave();
    void imageDidSave(bool isSaved);

    const Type type_;
    const ui::Image image_;
    QString img_b_;
    Action<> remove_;
};
