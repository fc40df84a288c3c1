/*
 * Cuts a recipe into layers of words and reads numbers and outlines out of such words.
 * Layer::allIn splits the whole text at once; from then on each successful take removes its word,
 * so expectEnd can report whatever nobody asked for. takeWord doesn't tell an option from a plain
 * word, so an option that may stand in front has to be taken first. Everything that can't be read
 * is thrown as a Mistake.
 */
#include "artwork/layer.h"

#include <cmath>

namespace artwork {

// Qt also reads "inf" and "nan" as numbers, hence the second test. Empty text is no number either.
static double numberIn(const QString &text)
{
    bool isNumber = false;
    const double number = text.toDouble(&isNumber);
    if (!isNumber || !std::isfinite(number))
        throw Mistake { QString("\"%1\" is no number").arg(text) };
    return number;
}

// Empty parts are kept by the split, so "6,,8" fails as a number before the count is looked at.
QList<double> numbersIn(const QString &text, int count)
{
    QList<double> numbers;
    for (const QString &part : text.split(','))
        numbers.append(numberIn(part));
    if (numbers.size() != count)
        throw Mistake { QString("\"%1\" should be %2 numbers").arg(text, QString::number(count)) };
    return numbers;
}

QList<Layer> Layer::allIn(const QString &recipe)
{
    // There is a layer from the start: an empty recipe gives one without words, and a ";" at the
    // end adds another empty one.
    QList<Layer> layers(1);
    for (qsizetype start = 0, end = 0; start < recipe.size(); start = end + 1) {
        const bool isQuoted = recipe[start] == '"';
        end = isQuoted ? recipe.indexOf('"', start + 1) : recipe.indexOf(' ', start);
        if (end < 0 && isQuoted)
            throw Mistake { "a quote isn't closed" };
        if (end < 0)
            end = recipe.size();
        // The closing quote is left out and the opening one stays. So "a b" becomes one word with
        // its space, and a quoted ";" doesn't start a new layer. The space after a closing quote
        // yields an empty word, which is dropped.
        const QString word = recipe.sliced(start, end - start);
        if (word == ";")
            layers.emplace_back();
        else if (!word.isEmpty())
            layers.last().words_.append(word);
    }
    return layers;
}

QString Layer::takeWord()
{
    if (words_.isEmpty())
        throw Mistake { "a layer ends too early" };
    return words_.takeFirst();
}

QString Layer::takeQuoted()
{
    if (const auto text = takeQuotedIfAny())
        return *text;
    throw Mistake { QString("\"%1\" needs quotes").arg(takeWord()) };
}

std::optional<QString> Layer::takeQuotedIfAny()
{
    // An empty pair of quotes gives an empty string, not nullopt. On an empty layer value(0) is an
    // empty word, so nothing is taken.
    return words_.value(0).startsWith('"') ? std::optional(takeWord().mid(1)) : std::nullopt;
}

std::optional<QString> Layer::takeNumbersIfAny()
{
    // Only the first character decides; numbersIn checks the rest. Indexing it works because allIn
    // keeps no empty words.
    const bool hasNumbers = !words_.isEmpty() && (words_.first()[0].isDigit() || words_.first()[0] == '-');
    return hasNumbers ? std::optional(takeWord()) : std::nullopt;
}

std::optional<QString> Layer::takeOption(const QString &name)
{
    const QString start = name + '=';
    for (qsizetype i = 0; i < words_.size(); ++i) {
        // Takes the first match only: a second option of that name stays behind for expectEnd to
        // report. "name=" gives an empty value, which differs from no option.
        if (words_[i].startsWith(start))
            return words_.takeAt(i).mid(start.size());
    }
    return std::nullopt;
}

void Layer::expectEnd() const
{
    if (!words_.isEmpty())
        throw Mistake { QString("\"%1\" doesn't belong there").arg(words_.first()) };
}

static QStringList pathWords(const QString &commands)
{
    QString spaced;
    // Lets letters touch their numbers: "M10 20L30 40" becomes M, 10, 20, L, 30, 40. Commas don't
    // separate, and an exponent such as "1e3" is torn apart.
    for (const QChar character : commands)
        spaced += character.isLetter() ? QString(" %1 ").arg(character) : QString(character);
    return spaced.split(' ', Qt::SkipEmptyParts);
}

QPainterPath outlineFrom(const QString &commands)
{
    QStringList words = pathWords(commands);
    // When the words run out this reads an empty string, which throws, rather than taking from an
    // empty list.
    const auto number = [&] { return numberIn(words.isEmpty() ? QString() : words.takeFirst()); };
    const auto point = [&] { return QPointF { number(), number() }; }; // Braces keep the order.

    QPainterPath path;
    path.setFillRule(Qt::WindingFill);
    // Each round needs a command letter, so "L 1 2 3 4" fails at the 3. Coordinates are absolute,
    // and small letters are refused.
    while (!words.isEmpty()) {
        const QString command = words.takeFirst();
        if (command == "M") {
            path.moveTo(point());
        } else if (command == "L") {
            path.lineTo(point());
        } else if (command == "H") {
            path.lineTo(number(), path.currentPosition().y());
        } else if (command == "V") {
            path.lineTo(path.currentPosition().x(), number());
        } else if (command == "Q") {
            // The points are read into an array first, since C++ leaves the order of function
            // arguments open.
            const QPointF points[] { point(), point() };
            path.quadTo(points[0], points[1]);
        } else if (command == "C") {
            const QPointF points[] { point(), point(), point() };
            path.cubicTo(points[0], points[1], points[2]);
        } else if (command == "Z") {
            path.closeSubpath();
        } else {
            throw Mistake { QString("\"%1\" is no command of a path").arg(command) };
        }
    }
    return path;
}

}
