#include "kit/controls/arrow_button.h"

namespace {

struct Arrow {
    QChar marker;
    const char *normal = nullptr;
    const char *chosen = nullptr;
};

// Of several markers in one title, the first of this list counts.
constexpr Arrow Arrows[] = {
    { u'⇅', "bottom_arrow_up_default", "bottom_arrow_down_highlighted" },
    { u'↓', "bottom_arrow_down_default", "bottom_arrow_down_highlighted" },
    { u'↑', "bottom_arrow_up_default", "bottom_arrow_up_hightlighted" },
};

}

void VLArrowButton::setMarkedTitle(const QString &title)
{
    const auto arrow = std::ranges::find_if(Arrows, [&](const Arrow &each) { return title.contains(each.marker); });
    const bool hasArrow = arrow != std::end(Arrows);
    setTitle(hasArrow ? QString(title).remove(arrow->marker) : title);
    setImage(hasArrow ? ui::Image(arrow->normal) : ui::Image());
    for (const ui::State state : { ui::Highlighted, ui::Selected, ui::SelectedHighlighted })
        setImage(hasArrow ? ui::Image(arrow->chosen) : ui::Image(), state);
    placeArrow();
}

void VLArrowButton::setTitleFont(const ui::Font &font)
{
    setFont(font);
    placeArrow();
}

void VLArrowButton::didResize(QSizeF oldSize)
{
    Button::didResize(oldSize);
    placeArrow();
}

void VLArrowButton::placeArrow()
{
    if (!image()) {
        setContentAlignment(Qt::AlignCenter);
        setTitleInset({});
        setImageInset({});
        return;
    }
    // A button has its picture left of its title: the insets move the arrow behind a title of two characters.
    const QSizeF margins = (size() - graphics::textSize(title(), font())) / 2;
    setContentAlignment(Qt::AlignLeft | Qt::AlignTop);
    setTitleInset({ margins.width() - 10, margins.height(), 0, 0 });
    setImageInset({ margins.width() + 28, (height() - 10) / 2, 0, 0 });
}
