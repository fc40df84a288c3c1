#pragma once

#include <QImage>
#include <QStringList>

#include <optional>

class QPainter;

// Draws the pictures of "resources/art.tsv", for the client and the sample shop alike. docs/look.md explains recipes.
// Works on any thread, once there is a QGuiApplication.
namespace artwork {

// How one picture is drawn: a line of the table, or one made up on the spot.
struct Recipe {
    QString layers; // Such as "box $p>$q ; use goods-kettle 6,6,88,88".
    QSizeF size { 100, 100 }; // In points: what its numbers count in.
    bool stretches = false; // At another size its boxes grow, while corners, lines and signs stay as they are.
};

// What a recipe leaves open.
struct Variant {
    QString family = "coral"; // Gives $p, $q, $a, $b and $c.
    QString title = {}; // Gives $t.
};

std::optional<Recipe> find(const QString &name); // With or without ".png" or ".jpg".
QStringList names(); // In the order of the table.
QStringList families();

// Both fill the given size. At a mistake in the recipe they stop, with a warning.
void paint(QPainter &painter, const Recipe &recipe, QSizeF size, const Variant &variant = {});
QImage render(const Recipe &recipe, QSize pixels, const Variant &variant = {}); // Scaled; on a transparent ground.

QString mistakeIn(const Recipe &recipe, const Variant &variant = {}); // In words for its author. Null if there is none.

}
