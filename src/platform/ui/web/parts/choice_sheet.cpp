/*
 * Shows a list of titles in a picker that slides up over a dimming backdrop. showChoices() adds
 * the sheet to the window and starts its rise; the sheet itself feeds the picker its rows. Both
 * bar buttons and a tap on the backdrop end in close(), which sinks the panel and then takes the
 * sheet out of the window. Only the confirming button reports a row, and it does so before
 * closing.
 */
#include "ui/web/parts/choice_sheet.h"

#include "ui/controls/button.h"
#include "ui/controls/picker.h"
#include "ui/touch/keys.h"
#include "ui/views/tint.h"
#include "ui/views/window.h"

namespace ui::web {
namespace {

// As large as the window, so that the page can't be touched meanwhile.
class ChoiceSheet : public Control, public PickerDataSource {
public:
    ChoiceSheet(const QStringList &titles, int selected, Action<int> chosen)
        : Control(window().bounds())
        , titles_(titles)
        , chosen_(std::move(chosen))
    {
        on(Tapped, { this, &ChoiceSheet::close });
        // Starts just below the lower edge, at y = height(), so that rise() can slide it up by its
        // own height.
        add(panel_).setFrame({ 0, height(), width(), BarHeight + Picker::Height });
        panel_->setBackground(QColor(247, 247, 247));
        panel_->add(picker_).setY(BarHeight);
        picker_->setBackground(Qt::white);
        picker_->setDataSource(this);
        picker_->selectRow(0, selected);
        Keys::setRole(addButton("取消", 0, { this, &ChoiceSheet::close }), Keys::Role::Cancel);
        Keys::setRole(addButton("完成", width() - ButtonWidth, { this, &ChoiceSheet::choose }), Keys::Role::Confirm);
    }

    void rise()
    {
        animate(Seconds, [this] {
            setBackground(QColor(0, 0, 0, 60));
            panel_->setY(height() - panel_->height());
        });
    }

private:
    static constexpr double BarHeight = 44;
    static constexpr double ButtonWidth = 64;
    static constexpr double Seconds = 0.25;

    int numberOfRows(Picker &, int) override { return titles_.size(); }
    // value() gives an empty title for a row outside the list.
    QString titleForRow(Picker &, int, int row) override { return titles_.value(row); }

    Button &addButton(const QString &title, double x, Action<Control &> tapped)
    {
        auto &button = panel_->add(make<Button>(QRectF(x, 0, ButtonWidth, BarHeight), title, 16));
        button.setTitleColor(tint());
        button.on(Tapped, std::move(tapped));
        return button;
    }

    void choose()
    {
        chosen_(picker_->selectedRow(0));
        close();
    }

    void close()
    {
        // Comes first: showChoices() no longer counts this sheet as open, so another may come up
        // while this one still sinks.
        setInteractive(false);
        const auto sink = [this] {
            setBackground(QColor(0, 0, 0, 0));
            panel_->setY(height());
        };
        animate(Seconds, sink, { .done = { this, &View::removeFromSuperview } });
    }

    const QStringList titles_;
    const Action<int> chosen_;
    const Ref<Control> panel_ = make<Control>(); // Keeps its taps from the backdrop.
    const Ref<Picker> picker_ = make<Picker>();
};

}

// With no titles, or with a sheet still open, nothing is shown and `chosen` is never called.
void showChoices(const QStringList &titles, int selected, Action<int> chosen)
{
    const auto isOpen = [](const Ref<View> &view) { return as<ChoiceSheet>(view) && view->isInteractive(); };
    if (titles.isEmpty() || std::ranges::any_of(window().subviews(), isOpen))
        return;
    window().endEditing();
    window().add(make<ChoiceSheet>(titles, selected, std::move(chosen))).rise();
}

}
