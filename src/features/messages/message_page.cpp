/*
 * Shows the messages of one kind and follows a tapped one to its link. A load runs from loader_
 * through request(), which picks the service call by kind_, to show(), which stores the reply and
 * reloads the table. The table then asks back for headers, heights and cells, which are read from
 * messages_ by section, so messages_ and the table must change together.
 */
#include "features/messages/message_page.h"

#include "features/messages/message_views.h"
#include "kit/view_parts.h"
#include "shell/links/router.h"
#include "shell/login_presenter.h"
#include "ui/views/image_view.h"

MessagePage::MessagePage(QRectF frame, Kind kind, Action<> loginGivenUp)
    : View(frame)
    , kind_(kind)
{
    fillWith(*this, emptyView_);
    emptyView_->add(make<ui::ImageView>(QRectF((width() - 90) / 2, 50, 90, 75), "search_emptyResult_flag"));
    addLabel(*emptyView_, { 0, 125, width(), 32 }, "您还没有新的消息...", 14, Palette::mid, Qt::AlignHCenter);

    // The table lies over the empty note and is clear, so the note shows through while there are
    // no rows.
    fillWith(*this, table_);
    table_->setBackground(Palette::clear);
    table_->setSeparatorColor(Palette::clear);
    table_->setDataSource(this);

    using Login = LoaderOptions::Login;
    // System messages never ask for a login, while personal ones do so when it has lapsed.
    loader_.setUp({ .waiting = Waiting::none(),
        .toast = LoaderOptions::Toast::Always,
        .toastSeconds = 1,
        .login = kind == Kind::System ? Login::Never : Login::WhenLapsed,
        .loginGivenUp = std::move(loginGivenUp) });
}

void MessagePage::refresh()
{
    loader_.allowLogin();
    if (loader_.isLoading())
        return;
    // The first messages are loaded; with some already on show they are refreshed instead.
    isEmpty() ? loader_.load() : loader_.refresh();
}

void MessagePage::forgetCustomer()
{
    // Has to be asked before dropContent(), as it is about the content that is dropped there. A
    // page that nobody had turned to stays unloaded until refresh().
    const bool wasAskedFor = loader_.hasContent() || loader_.isLoading();
    loader_.dropContent();
    messages_.clear();
    emptyView_->setHidden(false);
    table_->reload();
    if (wasAskedFor && VLUIUtils::isLogin())
        loader_.load();
}

void MessagePage::request()
{
    const auto done = loader_.expect(this, &MessagePage::show);
    kind_ == Kind::System ? service_.getSysMessage(done) : service_.getMyMessage(done);
}

void MessagePage::show(const VLMsgList &reply)
{
    if (reply.contents.isEmpty())
        return;
    messages_ = reply.contents;
    emptyView_->setHidden(true);
    table_->reload();
}

double MessagePage::heightForHeader(ui::TableView &, int)
{
    return MsgSectionHeadView::Height;
}

Ref<ui::View> MessagePage::viewForHeader(ui::TableView &, int section)
{
    return make<MsgSectionHeadView>(width(), elementAt(messages_, section)->creation_date);
}

double MessagePage::heightForRow(ui::TableView &, ui::IndexPath path)
{
    // System rows grow with their text, personal ones share one height.
    return kind_ == Kind::System ? SysMsgCell::heightFor(*elementAt(messages_, path.section)) : MyMsgCell::Height;
}

Ref<ui::TableCell> MessagePage::cellForRow(ui::TableView &table, ui::IndexPath path)
{
    // Gives both kinds of cell the same return type, which the conditional below needs.
    const auto filled = [&](const auto &cell) -> Ref<ui::TableCell> {
        cell->setContent(*elementAt(messages_, path.section));
        return cell;
    };
    return kind_ == Kind::System ? filled(table.reuse<SysMsgCell>("sysMsg")) : filled(table.reuse<MyMsgCell>("myMsg"));
}

void MessagePage::didSelectRow(ui::TableView &table, ui::IndexPath path)
{
    table.deselectRow(path);
    const auto message = elementAt(messages_, path.section);
    const bool isSystem = kind_ == Kind::System;
    // Personal messages pass this page's number as the source of the visit, system messages pass
    // none.
    const QString source = isSystem ? QString() : QString::number(int(LogPage::Messages));
    const QString others = QString(isSystem ? "tab=系统消息#msg=%1" : "tab=我的消息#msg=%1").arg(message->content);
    VLUIUtils::actionForLinkURL(message->jump, source, LogPage::Messages, { .logOthers = others });
}
