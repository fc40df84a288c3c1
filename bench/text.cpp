/*
 * Times three things in each round: measuring titles met for the first time, measuring the same
 * titles again, and drawing them. The round goes into the number in each title, round 2 starting
 * at 2000, so no round repeats a text of an earlier one. The three measurements must keep their
 * order, or the first would no longer see new texts.
 */
#include "graphics/text.h"
#include "measure.h"

#include <QGuiApplication>
#include <QPainter>

// What the two-line title of a product costs. Times are for a thousand titles.
int main(int argc, char **argv)
{
    constexpr int Rounds = 30;
    constexpr int Titles = 1000;
    constexpr QRectF Box(0, 0, 200, 40);

    const QGuiApplication application(argc, argv);
    QImage canvas(400, 80, QImage::Format_ARGB32_Premultiplied);
    canvas.fill(Qt::white);
    QPainter painter(&canvas);
    // The box of 200 by 40 now fills the canvas of 400 by 80.
    painter.scale(2, 2);

    Samples fresh, known, drawn;
    for (int round = 0; round < Rounds; ++round) {
        QStringList titles;
        for (int i = 0; i < Titles; ++i)
            titles.append(QString("声临 H%1 头戴式无线蓝牙耳机 主动降噪 珊瑚红").arg(round * Titles + i));
        const auto measureAll = [&] {
            for (const QString &title : titles)
                graphics::textSize(title, 14, Box.size());
        };
        fresh.measure(measureAll);
        known.measure(measureAll);
        drawn.measure([&] {
            for (const QString &title : titles)
                graphics::drawText(painter, Box, title, 14, Qt::black, { .lines = 2 });
        });
    }
    fresh.print("text_new");
    known.print("text_known");
    drawn.print("text_drawn");
}
