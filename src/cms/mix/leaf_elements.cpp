/*
 * Fills the elements that hold no others. UIBuilder has already given each one its target and
 * frame when it calls fillingDataForUI, so sizes here start from the template's rect. The fillers
 * read their keys through MIXCompo, which settles paths and defaults, and check that a colour is
 * valid before they use it. Tapped links leave through actionForUrl.
 */
#include "cms/mix/leaf_elements.h"

#include "cms/components/small_views.h"
#include "cms/templates/forms.h"
#include "core/images/web_image_engine.h"
#include "kit/view_parts.h"

static constexpr double Hairline = 0.5;
static constexpr qint64 HighestElement = 4000; // The data is the server's, and what is painted takes memory.
static constexpr ui::State ChosenStates[] = { ui::Highlighted, ui::Selected, ui::Disabled };

// Clamps before the cast, since a qint64 may not fit an int: 9000 gives 4000, and -3 gives 0.
static int boundedNumber(const Value &value)
{
    return int(std::clamp<qint64>(value.integer(), 0, HighestElement));
}

// A colour that can't be read, such as one that starts with '[', still gives edges, in the usual
// line colour.
static QColor edgeColor(const MIXCompo &compo)
{
    const QColor color = compo.color("edg_color");
    return color.isValid() ? color : Palette::line;
}

// The lower one is grey, whatever the colour.
static void addTopAndBottomEdges(ui::View &view, QColor color)
{
    addBox(view, { 0, 0, view.width(), Hairline }, color);
    addBox(view, { 0, view.height() - Hairline, view.width(), Hairline }, Palette::line);
}

void MIXLabel::fillingDataForUI(const MIXCompo &compo)
{
    setAlignment(TempleteEngine::getAlignmentFormAlignString(compo.text("alignment")));
    setLines(boundedNumber(compo.value("lines_num")));
    // Stays invalid without words or a readable text_color, and then there is no strike line
    // either.
    QColor color;
    if (const QString words = compo.text("text"); !words.isEmpty()) {
        setText(compo.text("add_head") + words + compo.text("add_tail"));
        if (color = compo.color("text_color"); color.isValid())
            setTextColor(color);
        setFont(TempleteEngine::combineFontForString(compo.text("text_font")).value_or(font()));
    }
    setLineBreak(TemplateAnalyzer::getBreakmodeFormClipString(compo.text("lineBreakMode")));
    if (compo.text("strikeEnabled") == "1" && color.isValid())
        addStrikeLine(color);

    // Only a value that is present and 0 fits the height to the words; a missing one keeps the
    // rect's. It needs the final text and font: a measured 33.2 becomes 34 + 10 = 44.
    if (const Value dependence = compo.value("height_depen"); dependence && dependence.integer() == 0)
        setHeight(std::ceil(graphics::textSize(text(), font(), { width(), HighestElement }).height()) + 10);
    // Runs after height_depen, so this height wins: fitted words 100 high give 120.
    if (const Value spacing = compo.value("row_height")) {
        ui::StyledText spaced(text());
        spaced.setLineSpacing(boundedNumber(spacing));
        setText(spaced);
        sizeToFit();
        setHeight(std::min<double>(height(), HighestElement) + 20);
    }
}

// Needs text, font and alignment to be set, as it works out where the words lie. In a width of
// 200, words 80 long leave 120: x is 120 if aligned right, 60 if centred, else 0.
void MIXLabel::addStrikeLine(QColor color)
{
    const double length = graphics::textSize(text(), font()).width();
    const double room = width() - length;
    const double x = alignment() & Qt::AlignRight ? room : alignment() & Qt::AlignHCenter ? room / 2 : 0;
    addBox(*this, { x, height() / 2, length, 1 }, color);
}

void MIXButton::fillingDataForUI(const MIXCompo &compo)
{
    fillTitle(compo);
    // The handler keeps its own copy of the link, because compo is only lent for this call.
    on(ui::Tapped, { this, [this, link = compo.text("link_url")] { actionForUrl(link); } });
    if (const QColor color = compo.color("nomal_color"); color.isValid())
        setBackgroundImage(ui::Image::solid(color));
    if (const QColor color = compo.color("selct_color"); color.isValid())
        setChosenBackground(ui::Image::solid(color));
    setContentAlignment(TempleteEngine::getContentAlignment(compo.text("alignment_h"), compo.text("alignment_v")));
    if (const QColor color = compo.color("border_color"); color.isValid())
        setBorder(Hairline, color);

    // The address itself stands in the template: it is no value.
    if (const QString url = compo.compoDic["image_url"].text().simplified().remove(' '); !url.isEmpty())
        VLWebImageEngine::downloadImageFromUrl(url, *this, ui::Normal, this, { this, &MIXButton::updateLayer });
}

void MIXButton::fillTitle(const MIXCompo &compo)
{
    const QString words = compo.text("title");
    if (words.isEmpty())
        return;
    setTitle(words);
    if (const QColor color = compo.color("title_color"); color.isValid())
        setTitleColor(color);
    if (const QColor color = compo.color("title_color_sel"); color.isValid()) {
        for (const ui::State state : ChosenStates)
            setTitleColor(color, state);
    }
    setFont(TempleteEngine::combineFontForString(compo.text("title_font")).value_or(font()));
}

void MIXButton::setChosenBackground(const ui::Image &image)
{
    for (const ui::State state : ChosenStates)
        setBackgroundImage(image, state);
}

// Receives the downloaded photo; a null one leaves the colours as they are. Otherwise the empty
// image clears selct_color, which could hide the photo in the chosen states.
void MIXButton::updateLayer(const ui::Image &photo)
{
    if (!photo)
        return;
    setRadius(6);
    setClips(true);
    setBackgroundImage(photo);
    setChosenBackground({});
}

void MIXImageView::fillingDataForUI(const MIXCompo &compo)
{
    setDelegate(this);
    setLinkURL(compo.text("link_url"));
    const QString picture = compo.text("image_url");
    // The scheme decides: a web address is loaded, and any other text goes straight to updateLayer
    // as a picture's name.
    if (picture.startsWith("http://") || picture.startsWith("https://")) {
        setBShowSpinner(true);
        setBRoundRect(compo.value("is_roundrect").integer() == 1); // The program's own pictures stay as they are.
        startLoading(picture);
    } else if (!picture.isEmpty()) {
        updateLayer(picture);
    }

    if (!compo.text("edg_color").isEmpty()) {
        for (const double x : { 0.0, width() - Hairline })
            addBox(*this, { x, 0, Hairline, height() }, edgeColor(compo));
        addTopAndBottomEdges(*this, edgeColor(compo));
    }
}

void MIXSpecialView::fillingDataForUI(const MIXCompo &compo)
{
    // The height comes before the edges, as the lower one is placed from it. Halving drops the
    // remainder: 21 gives 10, with that edge at 9.5.
    if (!compo.text("height").isEmpty())
        setHeight(boundedNumber(compo.value("height")) / 2); // It is given in pixels.
    if (compo.value("edg_color"))
        addTopAndBottomEdges(*this, edgeColor(compo));
}

void MIXSpecialLineView::fillingDataForUI(const MIXCompo &compo)
{
    // With any other style, paint draws nothing.
    isDashed_ = compo.value("style").integer() == 1;
    if (!compo.text("alpha").isEmpty())
        setAlpha(std::clamp(compo.value("alpha").real(), 0.0, 1.0));
}

void MIXSpecialLineView::paint(QPainter &painter, QSizeF size)
{
    if (isDashed_)
        drawDashedDiagonal(painter, size, Palette::grey(230));
}
