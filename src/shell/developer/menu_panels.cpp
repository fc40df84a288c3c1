/*
 * Builds the input parts of the testing menu and passes on what is entered there. The two forms
 * share a base that makes their fields and buttons, and each reports through an action given at
 * construction: one hands over the link, the other whether it could save. Links and server
 * addresses are kept in the user defaults, while a version goes straight to the client. The notice
 * bar rises, waits and sinks by itself, and then runs its completion.
 */
#include "shell/developer/menu_panels.h"

#include "base/notices.h"
#include "base/user_defaults.h"
#include "core/request/identity.h"
#include "kit/view_parts.h"
#include "ui/controls/button.h"
#include "ui/views/animation.h"

static constexpr auto PushLinkKey = "action_menu_using_linkurl";

ui::TextField &MenuForm::addField(QRectF frame, double fontSize)
{
    ui::TextField &field = add(make<ui::TextField>(frame));
    field.setFont(ui::bold(fontSize));
    field.setTextColor(Palette::dark);
    field.setReturnKey(ui::TextField::ReturnKey::Done);
    field.setDelegate(this);
    // The third number is a width, so the line ends 5 to the right of the field: for a field from
    // 15 to 305 it runs from 10 to 310.
    addBox(*this, { 10, frame.bottom() - 5, frame.right() - 5, 0.5 }, Palette::line);
    return field;
}

void MenuForm::addButton(QRectF frame, const QString &title, Action<> tapped)
{
    ui::Button &button = add(make<ui::Button>(frame, title, ui::bold(14)));
    button.setTitleColor(Palette::red);
    button.setTitleColor(Palette::soft, ui::Highlighted);
    button.on(ui::Tapped, { this, [tapped] { tapped(); } });
}

MenuPushBar::MenuPushBar(double width, Action<const QString &> push)
    : MenuForm(QRectF(0, 0, width, 40))
    , push_(std::move(push))
    , link_(addField({ 13, 10, width - 65, 30 }, 14))
{
    setBackground(Palette::white);
    link_.setText(UserDefaults::value(PushLinkKey).text());
    addButton({ width - 50, 0, 50, 40 }, "PUSH", { this, &MenuPushBar::pushAction });
}

void MenuPushBar::pushAction()
{
    // An empty link is neither pushed nor stored, so the last one used remains for the next
    // launch.
    if (link_.text().isEmpty())
        return;
    UserDefaults::set(PushLinkKey, link_.text());
    push_(link_.text());
}

MenuServerPanel::MenuServerPanel(double width, Action<bool> didTrySaving)
    : MenuForm(QRectF(0, 0, width, 150))
    , didTrySaving_(std::move(didTrySaving))
{
    constexpr std::pair<const char *, const char *> Examples[] = { { Prefix::Api, "http://192.168.0.2/index.php" },
        { Prefix::Push, "http://192.168.0.2/push.php" }, { Prefix::PartnerShopId, "6666 / 8888" } };
    setBackground(Palette::page);
    add(make<ui::Button>(bounds())); // A tap beside the fields must not close the menu.
    for (const auto &[key, example] : Examples) {
        // The number of fields so far gives the row: they start at 10, 45 and 80. The last ends at
        // 110, where the button begins.
        ui::TextField &field = addField({ 15, 10.0 + 35 * fields_.size(), width - 30, 30 }, 12);
        field.setPlaceholder(example);
        fields_.emplaceBack(key, &field);
    }
    addButton({ width - 65, height() - 40, 60, 40 }, "SAVE", { this, &MenuServerPanel::saveCustApiAction });
    addLabel(*this, { 10, height() - 25, 200, 20 }, "修改自定义接口", 10, Palette::mid);
}

void MenuServerPanel::initCustApiContent()
{
    for (const auto &[key, field] : fields_) {
        // A key without a value leaves its field alone, so the example stays visible there, or
        // whatever was typed before.
        if (const QString value = Client::prefix(key); !value.isEmpty())
            field->setText(value);
    }
}

void MenuServerPanel::saveCustApiAction()
{
    // All fields are checked before the first is written, so a new server is stored as a whole or
    // not at all. Spaces alone count as empty, since the values are stored trimmed.
    if (std::ranges::any_of(fields_, [](const auto &entry) { return entry.second->text().trimmed().isEmpty(); }))
        return didTrySaving_(false);
    endEditing();
    for (const auto &[key, field] : fields_)
        UserDefaults::set(key, field->text().trimmed());
    notify(serverWasChosen); // Or the last server's token would go to this one.
    didTrySaving_(true);
}

MenuVersionChoice::MenuVersionChoice()
    : View({ 0, 0, 120, 40 })
{
    setBackground(Palette::white);
    setRadius(2);
    double left = 0;
    for (const char *version : { "4.8.1", "4.8.0" }) {
        // std::exchange() yields 0 for the first button and 60 for every later one, so this layout
        // holds two versions. Another one needs a different step and a wider view.
        ui::Button &button = add(make<ui::Button>(QRectF(std::exchange(left, 60), 0, 60, 40), version, ui::bold(14)));
        button.setTitleColor(Palette::dark);
        button.setTitleColor(Palette::red, ui::Highlighted);
        button.on(ui::Tapped, { this, [version] { Client::setVersion(version); } });
    }
    addBox(*this, { 60, 5, 1, 30 }, Palette::soft);
}

MenuNoticeBar::MenuNoticeBar(QSizeF menuSize)
    : View({ 0, menuSize.height(), menuSize.width(), 40 })
    , hiddenY_(menuSize.height())
    , label_(addLabel(*this, bounds(), {}, ui::bold(16), Palette::soft, Qt::AlignHCenter))
{
    setBackground(colorWithHex(0, 0.85));
    label_.setLines(0);
}

// The wait is counted from the start of the rise: 0.25 seconds of movement and one second at rest.
// The completion runs only after the bar has sunk again.
void MenuNoticeBar::show(const QString &text, Action<> completion)
{
    static constexpr double Seconds = 0.25;
    label_.setText(text);
    ui::animate(Seconds, [this] { setY(hiddenY_ - height()); });
    const auto sink = [this, completion] {
        ui::animate(Seconds, [this] { setY(hiddenY_); }, { .done = { this, [completion] { completion(); } } });
    };
    stay_.once(Seconds + 1, { this, sink });
}
