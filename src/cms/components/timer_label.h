#pragma once

#include "cms/target.h"
#include "kit/labels/style_label.h"
#include "kit/labels/timer_label.h"

// Counts down to a moment, by the server's clock. It rests while it is out of the window.
class CMSTimerLabel : public ui::View {
public:
    enum class Style { Words = 0, Boxes = 1 }; // Any other shows nothing.

    CMSTimerLabel(QRectF frame, Style style, qint64 advanceDate, Weak<CMSTarget> target); // Seconds since 1970.

    void refreshData();

private:
    void didChangeWindow() override;
    void addBoxes();
    void showWords(const TimeLeft &left);
    void showBoxes(const TimeLeft &left);

    const qint64 advanceDate_;
    const Weak<CMSTarget> target_;
    Ref<VLStyleLabel> textLabel_;
    QList<Ref<ui::Label>> digits_; // Tens and units of hours, minutes and seconds.
    Timer timer_;
};
