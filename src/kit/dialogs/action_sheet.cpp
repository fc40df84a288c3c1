#include "kit/dialogs/action_sheet.h"

#include "kit/dialogs/dialog.h"
#include "kit/labels/styled_labels.h"
#include "ui/views/animation.h"
#include "ui/views/window.h"

namespace {

class ActionSheet : public Dialog {
public:
    ActionSheet(const QString &title, const QList<Choice> &choices)
    {
        double top = title.isEmpty() ? 0 : addTitle(title);
        for (qsizetype row = 0; row < choices.size(); ++row) {
            addRow(choices[row], top);
            if (row > 0)
                addLineAt(top);
            top += RowHeight;
        }
        top = addLineAt(top);
        addRow({ "取消" }, top);
        panel().setBackground(colorWithHex(0xFAFAFA, 0.95));
        panel().setFrame({ 0, height(), width(), top + RowHeight });
    }

    void open() { Dialog::open({ this, &ActionSheet::close }); }

private:
    // These two give their lower edge.
    double addTitle(const QString &title)
    {
        constexpr double FontSize = 14;
        const QRectF frame(5, 0, width() - 10, UIFactory::GetTextViewHeightForString(title, FontSize, width()));
        panel()
            .add(UIFactory::commonUILabelWithTitle(title, frame, Palette::mid, Qt::AlignHCenter, FontSize))
            .setLines(0);
        return addLineAt(frame.bottom());
    }

    double addLineAt(double top)
    {
        const QRectF frame(0, top, width(), 0.5);
        addSeparator(panel(), frame);
        return frame.bottom();
    }

    void addRow(const Choice &choice, double top)
    {
        addButton(choice, { 0, top, width(), RowHeight }, 16).setTitleColor(Palette::red, ui::Highlighted);
    }

    void slideTo(double top, Action<bool> done = {})
    {
        ui::animate(FadeSeconds, [&] { panel().setY(top); }, { .curve = ui::Curve::EaseOut, .done = done });
    }

    void animateIn() override { slideTo(height() - panel().height()); }
    void animateOut() override { slideTo(height(), { this, &ActionSheet::removeFromSuperview }); }

    void didTap(QPointF point) override
    {
        if (!panel().frame().contains(point))
            close();
    }
};

}

void VLActionSheet::callWithTitle(const QString &title, const QList<Choice> &choices)
{
    if (overlaysOn<ActionSheet>(ui::window()).isEmpty())
        make<ActionSheet>(title, choices)->open();
}
