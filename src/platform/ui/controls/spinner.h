#pragma once

#include "base/clock.h"
#include "ui/views/view.h"

namespace ui {

// Turns while something is loading. Takes no touches.
// It moves spoke by spoke through twelve pictures that all spinners share, and rests while it isn't showing.
class Spinner : public View {
public:
    enum Style { Grey, White, LargeWhite };

    // The wheel lies in the middle of the frame; a frame without a size takes the wheel's.
    explicit Spinner(QRectF frame = {}, Style style = Grey);

    void start();
    void stop();
    bool isSpinning() const { return isSpinning_; }
    void setColor(QColor color); // Instead of the style's.
    void setHidesWhenStopped(bool hides); // On at first.

protected:
    void display() override;
    Painting painting() const override;
    void didResize(QSizeF oldSize) override;

private:
    void paint(QPainter &painter, QSizeF size) override;
    void step();

    const Style style_;
    QColor color_;
    Timer timer_;
    int darkestSpoke_ = 0;
    bool isSpinning_ = false;
    bool hidesWhenStopped_ = true;
};

}
