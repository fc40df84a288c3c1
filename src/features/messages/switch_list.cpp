/*
 * Builds one row for each switch and sends its changes through the row's own Sending. The switch
 * moves first and the request follows; if that fails, turnBack moves the switch back. The list
 * keeps the cells themselves and does not reuse them, so a row under way keeps its state when the
 * table reloads.
 */
#include "features/messages/switch_list.h"

#include "kit/view_parts.h"
#include "shell/loading/sending.h"
#include "ui/controls/switch.h"

namespace {

class SwitchRow : public ui::TableCell {
public:
    SwitchRow(const QString &title, bool isOn, SwitchList::Write write, const Action<> &reload)
        : write_(std::move(write))
    {
        sending_.setUp(*switch_,
            { .waiting = Waiting::resting(),
                .isHarmlessTwice = true,
                .notDone = { this, &SwitchRow::turnBack },
                .reload = reload });
        setSelectionColor(Palette::clear);
        setSeparatorInset(0);
        addLabel(content(), { 15, 0, 210, StandardHeight }, title, 15);
        switch_->setOn(isOn);
        switch_->on(ui::Changed, { this, &SwitchRow::changeValue });
        setAccessory(switch_);
    }

private:
    void changeValue()
    {
        // isOn is read when the request is put together, so it carries the value just chosen.
        sending_.sendBy<VLModel>(
            {}, [write = write_, isOn = switch_->isOn()](const SwitchList::Done &done) { return write(isOn, done); });
    }

    void turnBack()
    {
        ui::animate(0.25, [this] { switch_->setOn(!switch_->isOn()); });
    }

    const SwitchList::Write write_;
    const Ref<ui::Switch> switch_ = make<ui::Switch>();
    Sending sending_ { this };
};

}

void SwitchList::clear()
{
    rows_.clear();
    table_->reload();
}

void SwitchList::add(const QString &title, bool isOn, Write write)
{
    rows_.append(make<SwitchRow>(title, isOn, std::move(write), reload_));
    table_->reload();
}
