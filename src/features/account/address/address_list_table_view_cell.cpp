/*
 * Draws an address as a choice in a side panel: a check mark, the contact above the place, and an
 * arrow that runs the edit action. The table's row height and the cell's layout both come from
 * choiceTextFrames(), so they agree as long as both get the same item. While the table is being
 * edited, willTransitionToState() rearranges the same views.
 */
#include "features/account/address/address_list_table_view_cell.h"

#include "kit/panels/side_panel.h"

#include <cmath>

static constexpr double ChoiceMargin = 8;
static constexpr double ChoiceTextLeft = 34;
static constexpr double ArrowLeft = SidePanel::Width - 40;

static QRectF choiceTextFrame(const QString &text, double top)
{
    constexpr double Width = ArrowLeft - ChoiceTextLeft;
    // The height is rounded up, since a fraction cut off could clip the last line.
    return { ChoiceTextLeft, top, Width, std::ceil(graphics::textSize(text, 14, { Width, 0 }).height()) };
}

static std::pair<QRectF, QRectF> choiceTextFrames(const AddressListItem &item)
{
    const QRectF contact = choiceTextFrame(item.contactText(), ChoiceMargin);
    // With a contact 17 high and a place 34 high, the contact runs from 8 to 25 and the place from
    // 27 to 61, which makes a row of 69.
    return { contact, choiceTextFrame(item.placeText(), contact.bottom() + 2) };
}

double AddressListTableViewCell::heightFor(const AddressListItem &item)
{
    return choiceTextFrames(item).second.bottom() + ChoiceMargin;
}

AddressListTableViewCell::AddressListTableViewCell()
{
    setSelectionColor(Palette::pale);
    content().add(check_);
    content().add(topLabel_).setLines(0);
    content().add(lowLabel_).setLines(0);
    content().add(btnEdit_).setImage("arrow");
    // The handler looks up edit_ at the time of the tap, so a reused cell runs the action of its
    // latest item.
    btnEdit_->on(ui::Tapped, { this, [this] { edit_(); } });
}

void AddressListTableViewCell::setItem(const AddressListItem &item, bool isChosen, Action<> edit)
{
    const auto [contact, place] = choiceTextFrames(item);
    const double rowHeight = heightFor(item);
    edit_ = std::move(edit);
    setBackground(isChosen ? Palette::white : Palette::page);
    check_->setImage(isChosen ? "select_select" : "select_normal");
    check_->setFrame({ 8, (rowHeight - 18) / 2, 18, 18 });
    topLabel_->setText(item.contactText());
    topLabel_->setFrame(contact);
    lowLabel_->setText(item.placeText());
    lowLabel_->setFrame(place);
    btnEdit_->setFrame({ ArrowLeft, 0, SidePanel::Width - ArrowLeft, rowHeight });
}

void AddressListTableViewCell::willTransitionToState(EditState state)
{
    constexpr double EditingLeft = 8, EditingWidth = 180, EditingArrowLeft = SidePanel::Width - 74;
    const bool isNormal = state == EditState::Normal;
    const bool hasControl = state == EditState::Control || state == EditState::ControlAndConfirmation;
    // In the other states the flag keeps its last value.
    if (hasControl)
        cancelDelete_ = state == EditState::ControlAndConfirmation;
    check_->setHidden(!isNormal);
    // A normal row shows the arrow if there is an edit action. During editing it shows with the
    // delete control, moved left to EditingArrowLeft; in a state without the control it is hidden.
    btnEdit_->setHidden(isNormal ? !edit_ : !hasControl);
    btnEdit_->setX(hasControl ? EditingArrowLeft : ArrowLeft);
    for (const auto &label : { topLabel_, lowLabel_ }) {
        label->setX(hasControl ? EditingLeft : ChoiceTextLeft);
        label->setWidth(isNormal ? ArrowLeft - ChoiceTextLeft : EditingWidth);
    }
}
