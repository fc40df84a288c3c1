/*
 * Puts the system and personal messages side by side in a paging scroll view, under a bar of tabs.
 * A tab press and the end of a swipe both come to changeTab, which turns the page, writes the log
 * and, for personal messages, asks for a login where there is none. turnTo moves and colours
 * without logging, so it also serves to go back to the system page. The underline follows the
 * scroll offset by way of didScroll.
 */
#include "features/messages/my_message_view_controller.h"

#include "core/logs/user_operate_log.h"
#include "features/messages/message_settings.h"
#include "kit/palette.h"
#include "kit/tab_bar_flag.h"
#include "shell/login_presenter.h"

MyMessageViewController::MyMessageViewController(bool isHaveMyMsg)
    : isHaveMyMsg_(isHaveMyMsg)
{
    setTitle("消息中心");
    setHidesTabBarWhenViewWillAppear(*this);
}

void MyMessageViewController::viewDidLoad()
{
    view().setBackground(Palette::page);
    const auto settings = make<ui::Button>(QRectF(0, 0, 30, 44));
    settings->setImage("msgSet");
    settings->on(ui::Tapped, { this, &MyMessageViewController::setPress });
    navigationItem().setRight({ settings });

    const double width = view().width();
    tabView_ = make<MessageTabView>(width, Action<Kind>(this, &MyMessageViewController::changeTab));
    view().add(tabView_).haveMsg(isHaveMyMsg_);

    view().add(scrollview_).setFrame(view().bounds().adjusted(0, MessageTabView::Height, 0, 0));
    scrollview_->setResizing(ui::FlexibleHeight);
    scrollview_->setContentSize({ 2 * width, 0 });
    scrollview_->setPaging(true);
    scrollview_->setIndicators(false);
    scrollview_->setDelegate(this);

    const QRectF page = scrollview_->bounds();
    const Action<> turnBack(this, [this] { turnTo(Kind::System); });
    systemPage_ = make<MessagePage>(page, Kind::System);
    // It lies one width to the right, because turnTo scrolls to int(kind) * width. That needs
    // System to be 0 and Personal to be 1.
    personalPage_ = make<MessagePage>(page.translated(width, 0), Kind::Personal, turnBack);
    scrollview_->add(systemPage_).setResizing(ui::FlexibleHeight);
    scrollview_->add(personalPage_).setResizing(ui::FlexibleHeight);
    // The tab view and both pages must exist by now, since changeTab uses them. It also logs the
    // opening as a look at the system messages.
    changeTab(Kind::System);
    customerWatch_.start(*this, { this, &MyMessageViewController::forgetCustomer });
}

void MyMessageViewController::viewWillAppear()
{
    setBarHidden(false, ui::Animated::Yes);
    systemPage_->refresh();
}

void MyMessageViewController::didScroll(ui::ScrollView &pages)
{
    tabView_->setTagLinePosition(pages.contentOffset().x());
}

void MyMessageViewController::didEndDecelerating(ui::ScrollView &pages)
{
    // With pages 320 wide, an offset of 161 counts as personal and 160 still as system.
    changeTab(pages.contentOffset().x() > pages.width() / 2 ? Kind::Personal : Kind::System);
}

void MyMessageViewController::changeTab(Kind kind)
{
    turnTo(kind);
    if (kind == Kind::System) {
        UserOperateLog::addUserOperate(LogPage::Messages, LogEvent::SystemMessages);
    } else if (VLUIUtils::isLogin()) {
        showPersonalMessages();
        UserOperateLog::addUserOperate(LogPage::Messages, LogEvent::PersonalMessages);
    } else {
        VLUIUtils::showloginViewControllerSuccess(
            { this, &MyMessageViewController::showPersonalMessages }, { this, [this] { turnTo(Kind::System); } });
    }
}

// Before the view is in a window, as in viewDidLoad, the page is set without animation.
void MyMessageViewController::turnTo(Kind kind)
{
    tabView_->setMessageType(kind);
    const auto animated = view().isInWindow() ? ui::Animated::Yes : ui::Animated::No;
    scrollview_->setContentOffset({ int(kind) * scrollview_->width(), 0 }, animated);
}

// The dot goes out at each visit, but messages are asked for just when the page is empty, so
// coming back to the tab keeps what it holds.
void MyMessageViewController::showPersonalMessages()
{
    tabView_->haveMsg(false);
    if (personalPage_->isEmpty())
        personalPage_->refresh();
}

void MyMessageViewController::forgetCustomer()
{
    personalPage_->forgetCustomer();
    if (!VLUIUtils::isLogin())
        turnTo(Kind::System);
}

void MyMessageViewController::setPress()
{
    UserOperateLog::addUserOperate(LogPage::Messages, LogEvent::MessageSettings);
    VLUIUtils::whenLoggedIn({ this, [this] { push(make<MsgSetViewController>()); } });
}
