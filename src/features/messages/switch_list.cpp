#include "features/messages/switch_list.h"

#include "kit/overlays/toast.h"
#include "kit/view_parts.h"
#include "kit/waiting/sending.h"
#include "ui/controls/switch.h"

namespace {

class SwitchRow : public ui::TableCell {
public:
    SwitchRow(const QString &title, bool isOn, SwitchList::Write write)
        : write_(std::move(write))
    {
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
        if (const auto done = sending_.begin(*switch_, Waiting::resting(), this, &SwitchRow::didWrite))
            write_(switch_->isOn(), done);
    }

    void didWrite(const VLModel &reply)
    {
        if (!reply.hasError)
            return;
        ui::animate(0.25, [this] { switch_->setOn(!switch_->isOn()); });
        VLToast::showToast(reply.getErrorMsg());
    }

    const SwitchList::Write write_;
    const Ref<ui::Switch> switch_ = make<ui::Switch>();
    Sending sending_;
};

}

void SwitchList::clear()
{
    rows_.clear();
    table_->reload();
}

void SwitchList::add(const QString &title, bool isOn, Write write)
{
    rows_.append(make<SwitchRow>(title, isOn, std::move(write)));
    table_->reload();
}
