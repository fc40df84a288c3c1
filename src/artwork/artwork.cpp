#include "artwork/artwork.h"

#include "artwork/colors.h"
#include "artwork/layer.h"
#include "artwork/lettering.h"

#include <QPainter>
#include <QScopeGuard>

namespace artwork {

namespace {

constexpr int MostNesting = 8;

// One recipe on its way onto a painter.
class Canvas {
public:
    Canvas(QPainter &painter, const Recipe &recipe, QSizeF size, const Variant &variant, int nesting = 0)
        : painter_(painter)
        , recipe_(recipe)
        , size_(size)
        , bounds_({}, recipe.stretches ? size : recipe.size)
        , variant_(variant)
        , nesting_(nesting)
    {
    }

    void paint();

private:
    enum class Shape { Box, Oval };

    void paintLayer(Layer &layer);
    void paintShape(Layer &layer, Shape shape);
    void paintPath(Layer &layer);
    void paintIcon(Layer &layer);
    void paintText(Layer &layer);
    void paintLettering(Layer &layer, Lettering lettering, const QString &fill);
    void paintOtherPicture(Layer &layer);
    void fillOutline(const QPainterPath &outline, const QString &fill);

    QPointF stretched(QPointF point) const;
    QRectF takeFrame(Layer &layer) const;
    QString withTitle(QString text) const { return text.replace("$t", variant_.title); }

    QPainter &painter_;
    const Recipe &recipe_;
    const QSizeF size_;
    const QRectF bounds_; // In the recipe's numbers.
    const Variant &variant_;
    const int nesting_;
};

double takeNumber(Layer &layer, const QString &option)
{
    return numbersIn(layer.takeOption(option).value_or("0"), 1).first();
}

void Canvas::paint()
{
    if (recipe_.size.isEmpty())
        throw Mistake { "it has no size" };
    if (nesting_ > MostNesting)
        throw Mistake { "it uses itself" };
    if (size_.isEmpty())
        return;
    painter_.save();
    const auto restore = qScopeGuard([this] { painter_.restore(); });
    painter_.setRenderHint(QPainter::Antialiasing);
    painter_.scale(size_.width() / bounds_.width(), size_.height() / bounds_.height());
    painter_.setClipRect(bounds_, Qt::IntersectClip);
    const QTransform placement = painter_.transform();
    for (Layer &layer : Layer::allIn(recipe_.layers)) {
        painter_.setTransform(placement);
        paintLayer(layer);
        layer.expectEnd();
    }
}

void Canvas::paintLayer(Layer &layer)
{
    const QString kind = layer.takeWord();
    if (kind == "box")
        paintShape(layer, Shape::Box);
    else if (kind == "oval")
        paintShape(layer, Shape::Oval);
    else if (kind == "path")
        paintPath(layer);
    else if (kind == "icon")
        paintIcon(layer);
    else if (kind == "text")
        paintText(layer);
    else if (kind == "use")
        paintOtherPicture(layer);
    else if (kind != "none")
        throw Mistake { QString("\"%1\" is no kind of layer").arg(kind) };
}

void Canvas::paintShape(Layer &layer, Shape shape)
{
    const QString fill = layer.takeWord();
    const QRectF frame = takeFrame(layer);
    const double radius = std::min({ takeNumber(layer, "r"), frame.width() / 2, frame.height() / 2 });
    const auto outline = [&](double inset) {
        const QRectF inner = frame.adjusted(inset, inset, -inset, -inset);
        QPainterPath path;
        if (shape == Shape::Oval)
            path.addEllipse(inner);
        else
            path.addRoundedRect(inner, radius - inset, radius - inset);
        return path;
    };
    fillOutline(outline(0), fill);
    if (const auto line = layer.takeOption("line")) {
        QPainterPath ring = outline(0);
        ring.addPath(outline(numbersIn(line->section(',', 1), 1).first()));
        fillOutline(ring, line->section(',', 0, 0));
    }
}

void Canvas::paintPath(Layer &layer)
{
    const QString fill = layer.takeWord();
    QPainterPath outline = outlineFrom(layer.takeQuoted());
    for (int i = 0; i < outline.elementCount(); ++i) {
        const QPointF point = stretched(outline.elementAt(i));
        outline.setElementPositionAt(i, point.x(), point.y());
    }
    fillOutline(outline, fill);
}

void Canvas::paintIcon(Layer &layer)
{
    const QString glyph = layer.takeWord();
    const QString fill = layer.takeWord();
    const auto size = layer.takeNumbersIfAny();
    const double shorterSide = std::min(recipe_.size.width(), recipe_.size.height());
    paintLettering(layer, iconLettering(glyph, size ? numbersIn(*size, 1).first() : shorterSide), fill);
}

void Canvas::paintText(Layer &layer)
{
    const QString words = withTitle(layer.takeQuoted());
    const QString fill = layer.takeWord();
    const QString size = layer.takeWord();
    const bool isBold = size.endsWith('b');
    paintLettering(layer, textLettering(words, numbersIn(size.chopped(isBold ? 1 : 0), 1).first(), isBold), fill);
}

void Canvas::paintLettering(Layer &layer, Lettering lettering, const QString &fill)
{
    const auto leftEnd = layer.takeOption("from");
    if (const auto place = leftEnd ? leftEnd : layer.takeOption("at")) {
        const QList<double> numbers = numbersIn(*place, 2);
        painter_.translate(stretched({ numbers[0], numbers[1] }));
    } else {
        painter_.translate(bounds_.center());
    }
    painter_.rotate(takeNumber(layer, "turn"));
    if (!leftEnd)
        lettering.outline.translate(-lettering.width / 2, 0);
    fillOutline(lettering.outline, fill);
}

void Canvas::paintOtherPicture(Layer &layer)
{
    const QStringList nameAndFamily = layer.takeWord().split(':');
    auto other = find(nameAndFamily.first());
    if (!other)
        throw Mistake { QString("there is no picture \"%1\"").arg(nameAndFamily.first()) };
    other->stretches = false;
    const QRectF frame = takeFrame(layer);
    const Variant variant { nameAndFamily.value(1, variant_.family),
        withTitle(layer.takeQuotedIfAny().value_or("$t")) };

    painter_.translate(frame.center());
    painter_.rotate(takeNumber(layer, "turn"));
    painter_.translate(-frame.width() / 2, -frame.height() / 2);
    Canvas(painter_, *other, frame.size(), variant, nesting_ + 1).paint();
}

void Canvas::fillOutline(const QPainterPath &outline, const QString &fill)
{
    painter_.fillPath(outline, fillFrom(fill, variant_.family, outline.boundingRect()));
}

// What lies beyond the middle keeps its distance from the far edge.
QPointF Canvas::stretched(QPointF point) const
{
    const QSizeF growth = bounds_.size() - recipe_.size;
    return { point.x() + (point.x() > recipe_.size.width() / 2 ? growth.width() : 0),
        point.y() + (point.y() > recipe_.size.height() / 2 ? growth.height() : 0) };
}

QRectF Canvas::takeFrame(Layer &layer) const
{
    const auto text = layer.takeNumbersIfAny();
    if (!text)
        return bounds_;
    const QList<double> numbers = numbersIn(*text, 4);
    const QRectF frame(numbers[0], numbers[1], numbers[2], numbers[3]);
    return { stretched(frame.topLeft()), stretched(frame.bottomRight()) };
}

QString paintUpToMistake(QPainter &painter, const Recipe &recipe, QSizeF size, const Variant &variant)
{
    try {
        Canvas(painter, recipe, size, variant).paint();
        return {};
    } catch (const Mistake &mistake) {
        return mistake.words;
    }
}

}

void paint(QPainter &painter, const Recipe &recipe, QSizeF size, const Variant &variant)
{
    if (const QString mistake = paintUpToMistake(painter, recipe, size, variant); !mistake.isNull())
        qWarning("Can't draw \"%s\": %s.", qUtf8Printable(recipe.layers.left(60)), qUtf8Printable(mistake));
}

QImage render(const Recipe &recipe, QSize pixels, const Variant &variant)
{
    QImage image(pixels, QImage::Format_ARGB32_Premultiplied);
    if (image.isNull())
        return {};
    image.fill(Qt::transparent);
    QPainter painter(&image);
    paint(painter, { recipe.layers, recipe.size }, pixels, variant);
    return image;
}

QString mistakeIn(const Recipe &recipe, const Variant &variant)
{
    QImage scratch(1, 1, QImage::Format_ARGB32_Premultiplied);
    scratch.fill(Qt::transparent);
    QPainter painter(&scratch);
    return paintUpToMistake(painter, recipe, recipe.size, variant);
}

}
