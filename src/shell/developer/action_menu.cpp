/*
 * Slides a panel of testing tools in over a screen and carries out what is chosen there. Opening
 * adds the menu to that screen's view, lists the servers and moves the bars in; closing moves
 * everything out again and then removes the menu. One flag covers both animations, so a call made
 * during either is dropped. Request addresses collect in the shared instance whether or not it is
 * on screen, and a drag that begins while their list is hidden fills its rows. Inspectors are
 * presented on the screen below, which is held weakly.
 */
#include "shell/developer/action_menu.h"

#include "base/notices.h"
#include "base/text.h"
#include "core/request/identity.h"
#include "device/apps.h"
#include "device/clipboard.h"
#include "kit/dialogs/action_sheet.h"
#include "kit/view_parts.h"
#include "shell/tab_bar_controller.h"
#include "ui/controls/button.h"
#include "ui/touch/keys.h"
#include "ui/views/window.h"

#include <cstdlib>

namespace {

constexpr double MenuSeconds = 0.3;
constexpr double ActionTableWidth = 60;
// This leaves a gap of 5 beside the action table, which stands at 0 and is 60 wide. The list's
// width is the menu's less this value, so in a menu 320 wide it covers 65 to 320.
constexpr double ListShownX = 65;
constexpr qsizetype MostRequests = 10;

class ActionCell : public ui::TableCell {
public:
    static constexpr double Height = 50;

    ActionCell()
    {
        content().setBackground(Palette::red);
        setSelectionColor(Palette::pale);
        name_.setTextColor(Palette::dark, Palette::red);
    }

    void setCellData(const QString &name) { name_.setText(name); }

    void setSelected(bool selected) override
    {
        TableCell::setSelected(selected);
        name_.setHighlighted(selected);
    }

private:
    ui::Label &name_
        = addLabel(content(), { 0, 0, ActionTableWidth, Height }, {}, ui::bold(10), Palette::dark, Qt::AlignHCenter);
};

void styleMenuTable(AMTableView &table)
{
    table.setRadius(2);
    table.setClips(true);
    table.tableView().setBackground(Palette::white);
    table.tableView().setSeparatorColor(Palette::clear);
}

void mailAddress(const QString &url)
{
    // withoutSecrets() has to see the address before it is escaped, because it splits at ?, & and
    // =. Both values go in through a single arg() call, so percent escapes within the first can't
    // be taken for the place of the second.
    device::open(
        QString("mailto:?subject=%1&body=%2").arg(escapeValue("调试接口URL"), escapeValue(withoutSecrets(url))));
}

}

ActionMenu::ActionMenu()
    : Overlay({ 0, ui::StatusBar::Height, 320, UIFactory::screenHeight() })
    , pushBar_(make<MenuPushBar>(width(), Action<const QString &>(this, &ActionMenu::push)))
    , serverPanel_(make<MenuServerPanel>(width(), Action<bool>(this, &ActionMenu::didTrySaving)))
{
    // Most parts wait just outside the bounds until they are called in, and clipping is what hides
    // them there.
    setClips(true);
    ui::Keys::setRole(add(dimView_), ui::Keys::Role::Cancel).setBackground(Palette::black);
    styleMenuTable(add(actionTable_));
    add(versionChoice_).setFrame({ QPointF(width() - versionChoice_->width(), height()), versionChoice_->size() });
    addVersionBar();
    add(pushBar_);
    styleMenuTable(add(urlsTable_));
    urlsTable_->setFrame({ width(), 45, width() - ListShownX, height() - 80 });
    add(serverPanel_).setY(-serverPanel_->height() - 20);
    add(noticeBar_);
    placeBars(false);
    ui::addPan(*this, { this, &ActionMenu::didPan });
}

void ActionMenu::addVersionBar()
{
    add(versionBar_).setBackground(Palette::white);
    // Date and time are those at which this one source file was compiled, so a build that leaves
    // it untouched keeps the old ones.
    const QString text = QString("v%1 - build: %2 / %3").arg(Client::build(), __DATE__, __TIME__);
    addLabel(*versionBar_, { 20, 0, width() - 40, 30 }, text, ui::bold(12), Palette::dark);
    // A hidden choice lies exactly at the menu's lower edge, where both the constructor and
    // showInterView() put it, so comparing the numbers exactly is enough.
    const auto toggle = [this] { showInterView(versionChoice_->y() == height()); };
    versionBar_->add(make<ui::Button>(versionBar_->bounds())).on(ui::Tapped, { this, toggle });
}

// Sets the end positions only. The constructor calls it directly, opening and closing within an
// animation. The action table's y and height are left to listActions().
void ActionMenu::placeBars(bool shown)
{
    dimView_->setAlpha(shown ? 0.5 : 0);
    actionTable_->setX(shown ? 0 : -ActionTableWidth);
    versionBar_->setY(height() - (shown ? versionBar_->height() : 0));
    pushBar_->setY(shown ? 0 : -pushBar_->height());
}

void ActionMenu::callActionMenuOnCtrlor(ui::ViewController &screen)
{
    if (isAnimating_ || superview())
        return;
    isAnimating_ = true;
    baseCtrlor_ = &screen;
    screen.view().add(Ref<View>(this));
    // Listed anew at each opening, so that the selected row is that of the server now in use. The
    // table keeps its x, from which the animation then starts.
    listActions();
    ui::animate(MenuSeconds, [this] { placeBars(true); }, { .done = { this, [this] { isAnimating_ = false; } } });
}

void ActionMenu::handleGesture(double pinchScale)
{
    if (pinchScale <= 0.8 && VLTabBarController::current())
        sharedMenu().callActionMenuOnCtrlor(*VLTabBarController::current());
}

void ActionMenu::closeActionMenu()
{
    if (isAnimating_ || !superview())
        return;
    isAnimating_ = true;
    endEditing();
    const auto didClose = [this] {
        isAnimating_ = false;
        removeFromSuperview();
    };
    ui::animate(MenuSeconds, [this] { placeBars(false); }, { .done = { this, didClose } });
    // These parts have animations of their own, none longer than that of the bars, after which the
    // menu is removed. Without them, a list or panel left open would still be there at the next
    // opening.
    showUrlsTable(false);
    showInterView(false);
    showCustApiView(false);
}

void ActionMenu::listActions()
{
    QList<TableRow> rows;
    const auto addRow = [&](const QString &name, const std::function<void()> &chosen) {
        rows.append(TableRow::of<ActionCell>(name, { this, chosen }));
    };
    // The order counts: chooseCurrentAction() takes a server's position in Client::servers() for
    // its row, and the row right after the servers for the custom one. Each action holds its own
    // copy of the server, since it runs long after the loop.
    for (const Value &server : Client::servers())
        addRow(server["name"].text(), [server] { Utilities::setupPrefixsWith(server[Prefix::Api].text()); });
    addRow("自定义", [this] { showCustApiView(serverPanel_->y() < 0); });
    // std::_Exit() ends the process at once, with status 0, and runs neither destructors nor
    // functions registered with atexit().
    addRow("Crash", [] { std::_Exit(0); });

    // Room for the push bar is kept above and, to stay centred, also below. Five rows want 250; in
    // a menu 480 high they may have up to 400, so the table is 250 high and starts at 115.
    const double tableHeight = std::min(rows.size() * ActionCell::Height, height() - 2 * pushBar_->height());
    actionTable_->setFrame({ actionTable_->x(), (height() - tableHeight) / 2, ActionTableWidth, tableHeight });
    actionTable_->refreshTableForData(rows);
    chooseCurrentAction();
}

// The row behind the last server is the custom one.
void ActionMenu::chooseCurrentAction()
{
    const QList<Value> servers = Client::servers();
    // A server is recognised by its API prefix alone. If none matches, find() returns the end,
    // whose index is the number of servers: with three of them row 3, the custom one.
    const auto current = std::ranges::find(
        servers, Client::prefix(Prefix::Api), [](const Value &server) { return server[Prefix::Api].text(); });
    actionTable_->selectIndex(int(current - servers.begin()), ui::Animated::Yes);
}

void ActionMenu::showCustApiView(bool shown)
{
    if (shown) {
        serverPanel_->initCustApiContent();
    } else {
        serverPanel_->endEditing();
        // The tap on the custom row may have moved the selection there. If nothing was saved, it
        // returns to the server in use.
        chooseCurrentAction();
    }
    ui::animate(0.25, [&] { serverPanel_->setY(shown ? 0 : -serverPanel_->height() - 20); });
}

// After a success the panel leaves only when the notice has sunk again. After a failure it stays
// open with what was typed.
void ActionMenu::didTrySaving(bool isSaved)
{
    if (isSaved)
        showNotice("自定义接口保存成功!", { this, [this] { showCustApiView(false); } });
    else
        showNotice("输入框不能为空!");
}

void ActionMenu::showInterView(bool shown)
{
    const double shownY = height() - versionBar_->height() - versionChoice_->height();
    // The block refers to local variables, so it must have run by the time ui::animate() returns.
    ui::animate(MenuSeconds, [&] { versionChoice_->setY(shown ? shownY : height()); });
}

// The link goes in as it was typed, so that a tester can try what breaks a push.
void ActionMenu::push(const QString &link)
{
    const QString json = R"({"aps":{"alert":"我的假测试","badge":1,"sound":"msg.wav"},"goto_page":"%1","tid":"123"})";
    // A quotation mark in the link can break the JSON. The notice is posted only if a payload
    // comes out, but the menu closes either way.
    if (const Value payload = Value::fromJson(json.arg(link).toUtf8()))
        notify(actionMenuPushNotice, Value::dictionary({ { "msg_dic", payload } }));
    closeActionMenu();
}

void ActionMenu::addRequestURL(const QString &url)
{
    // A call on another thread repeats itself on the main one with its own copy of the address. So
    // the list is touched on one thread only and needs no lock.
    if (!isMainThread())
        return onMainThread([url] { addRequestURL(url); });
    if (url.isEmpty())
        return;
    QStringList &urls = sharedMenu().requestURLs_;
    // The new address and the first nine of the old ones make ten at most. A repeated address gets
    // a second entry.
    urls = QStringList(url) + urls.mid(0, MostRequests - 1);
}

void ActionMenu::didPan(ui::PanGesture &pan)
{
    constexpr double FlickSpeed = 1000;
    constexpr double Margin = 50;
    if (pan.state() == ui::Gesture::Began) {
        // A list already in view keeps its rows, so they don't change under the finger.
        if (!isListShowing_)
            refreshUrlLists();
        listDragStart_ = urlsTable_->x();
    }
    const double left = listDragStart_ + pan.translation().x();
    if (pan.isActive())
        urlsTable_->setX(left);
    else if (std::abs(pan.velocity().x()) > FlickSpeed)
        showUrlsTable(pan.velocity().x() < 0);
    else
        showUrlsTable(left <= (isListShowing_ ? ListShownX + Margin : width() - Margin));
}

void ActionMenu::refreshUrlLists()
{
    // The rows carry the full addresses, which AMDatasCtrlor needs to ask the server again.
    // Masking happens in the cell, and once more when an address is copied or mailed.
    urlsTable_->refreshTableForData(
        TableRow::listOf<URLListCell>(requestURLs_, { this, &ActionMenu::offerInspectors }));
}

void ActionMenu::showUrlsTable(bool shown)
{
    isListShowing_ = shown;
    ui::animate(MenuSeconds, [&] { urlsTable_->setX(shown ? ListShownX : width()); });
}

void ActionMenu::offerInspectors(const QString &url)
{
    const auto copy = [this, url] {
        device::copyText(withoutSecrets(url)); // Every program of the desktop can read it there.
        showNotice("链接复制成功!");
    };
    VLActionSheet::callWithTitle({},
        { { "原始数据", { this, [this, url] { inspect(make<AMDatasCtrlor>(url)); } } },
            { "查看参数", { this, [this, url] { inspect(make<AMParamCtrlor>(url)); } } },
            { "复制链接", { this, copy } }, { "邮件发送", { this, [url] { mailAddress(url); } } } });
}

void ActionMenu::inspect(const Ref<ui::ViewController> &inspector)
{
    if (baseCtrlor_)
        baseCtrlor_.get()->present(inspector);
}

bool ActionMenu::pinch(QPointF, double factor)
{
    // The factors of one burst multiply until no step has come for BurstGap; the timer does
    // nothing but mark that time. Two steps of 1.1 make 1.21 and close the menu, while the same
    // steps with a pause between them count as 1.1 each.
    pinchScale_ = factor * (pinchEnd_.isActive() ? pinchScale_ : 1);
    pinchEnd_.once(BurstGap, { this, [] {} });
    if (pinchScale_ >= 1.2)
        closeActionMenu();
    return true;
}
