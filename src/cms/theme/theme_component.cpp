/*
 * The common ground of theme components: reads frames, labels and colours from layout
 * dictionaries, adds buttons and banners, and logs taps. Lengths go through lengthOf(), which
 * limits what the layout says and fills in what it leaves out. The constructor fixes the
 * component's own frame first, since frameOf() and addBanner() take their size from it.
 */
#include "cms/theme/theme_component.h"

#include "core/logs/user_operate_log.h"
#include "core/support/links.h"
#include "kit/controls/star_views.h"
#include "kit/pagers/cms_scroll_view.h"
#include "kit/palette.h"
#include "ui/controls/button.h"
#include "ui/views/label.h"

// Within what a page can sensibly hold.
static double lengthOf(const Value &number, double fallback = 0)
{
    constexpr double Most = 20'000;
    // The limits apply to given numbers only; a fallback is returned as it is.
    return number ? std::clamp(number.real(), -Most, Most) : fallback;
}

static QColor colorOf(const Value &color, QColor fallback)
{
    const auto part = [&](const char *key) { return float(std::clamp(color[key].real(), 0.0, 1.0)); };
    // A dictionary replaces the fallback as a whole. Its parts are held between 0 and 1, the scale
    // of fromRgbF().
    return color.isDictionary() ? QColor::fromRgbF(part("red"), part("green"), part("blue"), part("alpha")) : fallback;
}

static ui::LineBreak lineBreakOf(const QString &word)
{
    using enum ui::LineBreak;
    static const QHash<QString, ui::LineBreak> modes { { "head", CutHead }, { "middle", CutMiddle }, { "clip", Clip },
        { "characterWrap", Characters }, { "wordWrap", Words } };
    return modes.value(word, CutTail);
}

QString pageLinkOf(const Value &item)
{
    return "cmsbaseview://" + item["page_id"].text();
}

Ref<ui::View> makeScoreStars(QRectF frame, double score)
{
    // Must come before the split into whole and half stars: 3.2 gives three and a half, while 7
    // becomes 5 with no half.
    score = std::clamp(score, 0.0, 5.0);
    const auto stars = make<StarsView>(frame);
    stars->setImages(int(score), score > int(score));
    return stars;
}

ThemeComponent::ThemeComponent(const Value &layoutItem, const ThemePage &page)
    : View({ lengthOf(layoutItem["x"]), lengthOf(layoutItem["y"]), std::max(lengthOf(layoutItem["width"]), 0.0),
        std::max(lengthOf(layoutItem["height"]), 0.0) })
    , eventNumber_(layoutItem["eventNumber"].text())
    , page_id_(page.page_id)
{
    setClips(true);
    // Touches are on unless the text is exactly "NO", so a missing key leaves them on.
    setInteractive(layoutItem["userInteractionEnabled"].text() != "NO");
}

QRectF ThemeComponent::frameOf(const Value &property) const
{
    // The offset isn't taken off a missing width: with an "offset_x" of 10 the frame ends 10
    // beyond the component's edge, where clipping cuts it.
    return { lengthOf(property["offset_x"]), lengthOf(property["offset_y"]),
        std::max(lengthOf(property["width"], width()), 0.0), std::max(lengthOf(property["height"], height()), 0.0) };
}

Ref<ui::Label> ThemeComponent::createLabel(
    const Value &property, const QString &text, const LabelDefaults &defaults) const
{
    const double size = std::clamp(lengthOf(property["size"], defaults.fontSize), 1.0, 200.0);
    const ui::Font font = property["bold"].text() == "YES" ? ui::bold(size) : ui::Font(size);
    const auto label = make<ui::Label>(frameOf(property), text, font, colorOf(property["color"], defaults.color));
    label->setBackground(colorOf(property["backgroundColor"], Palette::clear));
    // One line if nothing is said. A negative number becomes 0.
    label->setLines(std::max(int(lengthOf(property["numberOfLines"], 1)), 0));
    label->setLineBreak(lineBreakOf(property["lineBreakMode"].text()));

    const QString side = property["alignment"].text();
    // Centred for a missing or unknown word, whereas an unknown line break above cuts the tail.
    label->setAlignment(side == "left" ? Qt::AlignLeft : side == "right" ? Qt::AlignRight : Qt::AlignHCenter);
    // A missing key means no shadow. A colour name other than "gray" and "white" gives a black
    // one.
    if (const QString shadow = property["shadowColor"].text(); !shadow.isNull()) {
        const QColor color = shadow == "gray" ? Palette::mid : shadow == "white" ? Palette::white : Palette::black;
        label->setTextShadow(color, { lengthOf(property["shadowOffx"]), lengthOf(property["shadowOffy"]) });
    }
    return label;
}

void ThemeComponent::addButton(QRectF frame, Action<> pressed)
{
    auto &button = add(make<ui::Button>(frame));
    // Set for the highlighted state only, so the picture belongs to the press.
    button.setBackgroundImage(ui::Image("Shadow-H50").stretching(5, 5), ui::Highlighted);
    button.on(ui::Tapped, { this, [pressed] { pressed(); } });
}

void ThemeComponent::addBanner(const Value &items, Action<int> singleTap)
{
    QStringList pictures;
    // An item without a picture still gets its place, so that the index passed to singleTap fits
    // the list of items.
    for (const Value &item : items.elements())
        pictures.append(item["img_url"].text());
    add(make<VLCMSScrollView>(bounds(), pictures, std::move(singleTap)));
}

bool ThemeComponent::logTap(const QString &link) const
{
    // Tells the caller that nothing was logged, so that it can name a page for the log itself.
    if (eventNumber_.isEmpty())
        return false;
    const QStringList numbers = eventNumber_.split(',');
    // "3,17" is event 17 of page 3, and "17" alone is event 17 of the home page.
    const bool namesPage = numbers.size() > 1;
    // Of a product link only the "pid" is logged. For other links the addition is empty.
    const QString product = link.startsWith("product") ? "product://pid=" + VLFunction::getProperty("pid", link) : "";
    UserOperateLog::addUserOperate(namesPage ? LogPage(integerOf(numbers[0])) : LogPage::Home,
        LogEvent(integerOf(numbers[namesPage ? 1 : 0])), { .special = page_id_, .addition = product });
    return true;
}
