#pragma once

#include <QPainterPath>
#include <QStringList>

#include <optional>

namespace artwork {

// Thrown at the first thing in a recipe that makes no sense. Never leaves this library.
struct Mistake {
    QString words;
};

// One layer of a recipe, taken apart. Whoever paints it takes its words one by one, in their order.
class Layer {
public:
    static QList<Layer> allIn(const QString &recipe);

    QString takeWord();
    QString takeQuoted();
    std::optional<QString> takeQuotedIfAny();
    std::optional<QString> takeNumbersIfAny();
    std::optional<QString> takeOption(const QString &name); // The value of "name=value", wherever it stands.
    void expectEnd() const;

private:
    QStringList words_; // Quoted ones keep their opening quote.
};

QList<double> numbersIn(const QString &text, int count); // Separated by commas.
QPainterPath outlineFrom(const QString &commands);

}
