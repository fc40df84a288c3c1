/*
 * Shows a picture and a title side by side on a background, each chosen by the button's state,
 * with the Normal look filling the gaps. Setters store a value and request a paint. painting()
 * then describes the result by a key and an overhang, and paint() draws it; both rely on
 * placesIn() for the layout, so they agree on where things lie.
 */
#include "ui/controls/button.h"

#include <QHash>

#include <cmath>

namespace ui {

// How much of the free room lies before the content, across and down.
static QPointF sharesOf(Qt::Alignment alignment)
{
    // With 100 to spare across, left puts 0 before the content, right 100 and neither of them 50.
    const auto share = [&](Qt::Alignment first, Qt::Alignment last) {
        return alignment & first ? 0 : alignment & last ? 1 : 0.5;
    };
    return { share(Qt::AlignLeft, Qt::AlignRight), share(Qt::AlignTop, Qt::AlignBottom) };
}

Button::Button(QRectF frame, const QString &title, const Font &font)
    : Control(frame)
    , font_(font)
{
    // Normal needs a valid colour, because titleColor() falls back to it for states without one.
    looks_[Normal] = { title, Qt::white };
}

State Button::state() const
{
    // Disabled wins over the rest: a selected button that is disabled doesn't show its Selected
    // look.
    if (!isEnabled())
        return Disabled;
    if (isSelected())
        return isHighlighted() ? SelectedHighlighted : Selected;
    return isHighlighted() ? Highlighted : Normal;
}

QString Button::title() const
{
    const QString &own = looks_[state()].title;
    // Null means that the state has no title of its own. An empty one is kept, so a state can go
    // without a title.
    return own.isNull() ? looks_[Normal].title : own;
}

void Button::setTitle(const QString &title, State state)
{
    looks_[state].title = title;
    requestPaint();
}

QColor Button::titleColor() const
{
    const QColor own = looks_[state()].titleColor;
    return own.isValid() ? own : looks_[Normal].titleColor;
}

void Button::setTitleColor(QColor color, State state)
{
    looks_[state].titleColor = color;
    requestPaint();
}

void Button::setTitleShadow(QColor color, QPointF offset)
{
    shadowColor_ = color;
    shadowOffset_ = offset;
    requestPaint();
}

void Button::setFont(const Font &font)
{
    font_ = font;
    requestPaint();
}

Image Button::image() const
{
    const Image &own = looks_[state()].image;
    return own ? own : looks_[Normal].image;
}

void Button::setImage(const Image &image, State state)
{
    looks_[state].image = image;
    requestPaint();
}

Image Button::backgroundImage() const
{
    const Image &own = looks_[state()].background;
    return own ? own : looks_[Normal].background;
}

void Button::setBackgroundImage(const Image &image, State state)
{
    looks_[state].background = image;
    requestPaint();
}

void Button::setDarkensWhenPressed(bool darkens)
{
    darkensWhenPressed_ = darkens;
    requestPaint();
}

void Button::setContentAlignment(Qt::Alignment alignment)
{
    alignment_ = alignment;
    requestPaint();
}

void Button::setTitleInset(QMarginsF inset)
{
    titleInset_ = inset;
    requestPaint();
}

void Button::setImageInset(QMarginsF inset)
{
    imageInset_ = inset;
    requestPaint();
}

void Button::sizeToFit()
{
    const QSizeF title = graphics::textSize(styledTitle());
    const QSizeF picture = image().size();
    // A picture of 20.5 by 20 and a title of 40.2 by 17.5 make 61 by 20; a background of 80 by 30
    // raises that to 80 by 30. Insets aren't added.
    const QSizeF content(
        std::ceil(picture.width() + title.width()), std::ceil(std::max(picture.height(), title.height())));
    setSize(content.expandedTo(backgroundImage().size()));
}

QStringList Button::readableTexts() const
{
    return title().isEmpty() ? QStringList() : QStringList(title());
}

graphics::StyledText Button::styledTitle() const
{
    return { title(), font_, titleColor() };
}

graphics::TextOptions Button::titleOptions() const
{
    const Qt::Alignment side = alignment_ & (Qt::AlignLeft | Qt::AlignRight);
    return { .alignment = side ? side : Qt::Alignment(Qt::AlignHCenter) };
}

Button::Places Button::placesIn(QSizeF size) const
{
    const QRectF imageRoom = QRectF({}, size) - imageInset_;
    const QRectF titleRoom = QRectF({}, size) - titleInset_;

    QSizeF picture = image().size();
    // Only ever shrinks: 60 by 30 becomes 40 by 20 in a room of 40 by 40. Insets larger than the
    // button leave a negative room, which is taken as 0.
    if (image() && (picture.width() > imageRoom.width() || picture.height() > imageRoom.height()))
        picture.scale(imageRoom.size().expandedTo({ 0, 0 }), Qt::KeepAspectRatio);
    const QSizeF titleBox(titleRoom.width() - picture.width(), titleRoom.height());
    const bool showsTitle = titleBox.width() > 0 && !title().isEmpty();
    const QSizeF words = showsTitle ? graphics::textSize(styledTitle(), titleBox, titleOptions()) : QSizeF(0, 0);

    const QPointF shares = sharesOf(alignment_);
    // Both parts subtract both widths, so that they align as one row. Centred in a width of 100, a
    // picture of 20 and words of 40 leave 40 free: the picture lies at 20, the title at 40. A left
    // title inset of 10 leaves only 30 free in the title's room and moves the title to 10 + 15 +
    // 20 = 45, while the picture stays.
    const auto place = [&](QRectF room, QSizeF part, double offset) {
        const double freeWidth = room.width() - picture.width() - words.width();
        const double freeHeight = room.height() - part.height();
        return QRectF(room.topLeft() + QPointF(freeWidth * shares.x() + offset, freeHeight * shares.y()), part);
    };
    return { place(imageRoom, picture, 0), place(titleRoom, words, picture.width()) };
}

bool Button::darkens(const Image &ofState) const
{
    // `ofState` is the state's own image, not the Normal one shown in its place: a picture made
    // for the pressed state isn't darkened as well.
    return darkensWhenPressed_ && isEnabled() && isHighlighted() && !ofState;
}

Painting Button::painting() const
{
    if (title().isEmpty() && !image() && !backgroundImage())
        return { .isBlank = true };
    const Look &look = looks_[state()];
    // What paint() reads besides the size has to go in here, or two different drawings would get
    // the same key.
    size_t key = qHashMulti(0, styledTitle().key(), image().key(), backgroundImage().key(), darkens(look.image),
        darkens(look.background), alignment_.toInt());
    if (shadowColor_.isValid())
        key = qHashMulti(0, key, shadowColor_.rgba(), shadowOffset_.x(), shadowOffset_.y());
    double overhang = 0;
    for (const QMarginsF &inset : { titleInset_, imageInset_ })
        key = qHashMulti(0, key, inset.left(), inset.top(), inset.right(), inset.bottom());

    const Places places = placesIn(size());
    // The shadow may fall to any side, so the sum of both distances is allowed on each: an offset
    // of (-2, 3) adds 5.
    const double margin
        = graphics::textOverhang(styledTitle(), places.title.height()) + shadowOffset_.manhattanLength();
    // A title from 10 to 98 in a width of 100, with a margin of 5, sticks out by 3. An empty title
    // gets no margin, which would otherwise count by itself.
    for (const QRectF &part :
        { places.image, places.title.isEmpty() ? QRectF() : places.title + (QMarginsF() + margin) })
        overhang = std::max({ overhang, -part.left(), -part.top(), part.right() - width(), part.bottom() - height() });
    return { .sharedKey = key, .overhang = std::ceil(overhang) };
}

void Button::paint(QPainter &painter, QSizeF size)
{
    constexpr QColor PressedVeil(0, 0, 0, 70);
    const Look &look = looks_[state()];
    const Places places = placesIn(size);
    const Image ground = darkens(look.background) ? backgroundImage().tinted(PressedVeil) : backgroundImage();
    const Image picture = darkens(look.image) ? image().tinted(PressedVeil) : image();
    ground.draw(painter, { QPointF(), size });
    picture.draw(painter, places.image);
    // Drawn before the title so that it lies beneath it.
    if (shadowColor_.isValid())
        graphics::drawText(
            painter, places.title.translated(shadowOffset_), title(), font_, shadowColor_, titleOptions());
    graphics::drawText(painter, places.title, styledTitle(), titleOptions());
}

void Button::didResize(QSizeF)
{
    requestPaint(); // The overhang depends on the size.
}

void Button::stateDidChange()
{
    requestPaint();
}

}
