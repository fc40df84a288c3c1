#pragma once

#include "ui/views/label.h"

// One line made of runs, each with its own colour and font. It is never cut: what is too wide sticks out.
class VLStyleLabel : public ui::View {
public:
    struct Run {
        QString text;
        QColor color;
        ui::Font font;
    };

    explicit VLStyleLabel(QRectF frame = {}, Qt::Alignment alignment = Qt::AlignLeft);

    void setTextParams(const QList<Run> &runs);
    void setTextAlignment(Qt::Alignment alignment); // Spare.

    QString text() const { return line_->text(); }
    QRectF textFrame() const { return line_->frame(); }

private:
    void didResize(QSizeF) override { placeLine(); }
    void placeLine();

    const Ref<ui::Label> line_ = make<ui::Label>();
    Qt::Alignment alignment_;
};
