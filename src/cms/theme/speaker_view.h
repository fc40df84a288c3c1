#pragma once

#include "services/content/cms_components.h"
#include "ui/views/image_view.h"

class SlidingLines;

// A strip of announcements that take turns. A tap opens the page of the one that shows.
class SpeakerView : public ui::View {
public:
    enum class Icon { Shown, None };

    explicit SpeakerView(QRectF frame);
    ~SpeakerView() override;

    void show(const Records<Str> &announcements, Icon icon);
    void setFestivalMode(bool isFestival);

private:
    void speakerImgButtonPressed();

    Records<Str> valueArray_;
    Ref<SlidingLines> lines_;
    const Ref<ui::ImageView> speakerImageView_ = make<ui::ImageView>(QRectF(7, 7, 22, 22));
};
