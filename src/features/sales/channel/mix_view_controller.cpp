/*
 * Builds a channel page from one reply, then fetches further lists for it on demand. The page
 * loader runs refreshData, whose reply goes through mixDataLoad to the navigation bar and the
 * blocks. A tap on a tab or sort code, or a pull at the end of the list, stores its wish in
 * askedFor_, which requestList reads and listDidLoad uses to file the entries. lists_ keeps the
 * sort and whether more may follow for each key, while the table holds the entries and counts the
 * pages. When a list request ends, bars and control are set again from the list on show.
 */
#include "features/sales/channel/mix_view_controller.h"

#include "base/text.h"
#include "core/logs/user_operate_log.h"
#include "features/sales/channel/mix_table_view.h"
#include "features/sales/channel/mix_tabs.h"
#include "kit/overlays/empty_view.h"
#include "kit/overlays/toast.h"
#include "kit/refreshing/refresh_view.h"
#include "kit/view_parts.h"
#include "shell/links/router.h"
#include "ui/views/image_view.h"

static constexpr QColor ChannelGround = Palette::grey(230);
static constexpr auto PlainTitle = "频道"; // While there is no page to name it.
static constexpr auto NoData = "暂无数据";

static QString shareLinkOf(const Value &offer)
{
    // The three values go into one arg call, which fills the places in a single pass. Chained
    // calls could take a "%2" inside an escaped value for a place of their own.
    const auto escaped = [&](const char *key) { return escapeValue(offer[key].text()); };
    return QString("share://icon=%1&image=%1&title=%2&link=%3")
        .arg(escaped("link_img"), escaped("text"), escaped("link_value"));
}

MIXViewController::MIXViewController(const QString &pageId, const QString &channelId)
    : pageId_(pageId)
    , channelId_(channelId)
    , loadMoreView_(make<RefreshView>(ListEnd::Bottom))
{
}

MIXViewController::~MIXViewController() = default;

void MIXViewController::viewDidLoad()
{
    view().setBackground(ChannelGround);
    pageLoader_.setUp(
        { .toast = LoaderOptions::Toast::UnlessOffline, .didFail = { this, [this] { setTitle(PlainTitle); } } });
    listLoader_.setUp({ .toast = LoaderOptions::Toast::UnlessOffline,
        .didChange = { this, &MIXViewController::listLoadingDidChange } });
    listLoader_.setHasContent(); // Its first entries come with the page.
    pageLoader_.load();
}

void MIXViewController::refreshData()
{
    // The empty view's button loads the page again, so the cover of an earlier try has to go
    // first.
    VLEmptyView::closeFromView(view());
    mixService_.getMixData(
        { .pageCode = pageId_, .channelId = channelId_ }, pageLoader_.expect(this, &MIXViewController::mixDataLoad));
}

void MIXViewController::mixDataLoad(const VLMixInfo &reply)
{
    const Value &mixData = reply.dictOriginalData;
    // Leaving here also protects configNaviView, which takes the block at count - 1 and so needs
    // at least one.
    if (mixData["mix_data"].elements().isEmpty()) {
        setTitle(PlainTitle);
        return VLEmptyView::showFromView(
            view(), "search_emptyResult_flag", NoData, { "刷新", { this, [this] { pageLoader_.load(); } } });
    }
    // Goes into the log with links and choices. For a page named "go" and the tab "3", choose logs
    // "source=go#tab=3".
    mixName_ = "source=" + mixData["mix_name"].text();
    configNaviView(mixData);
    configView(mixData);
}

void MIXViewController::configNaviView(const Value &mixData)
{
    if (const QString title = mixData["mix_title"].text(); !title.isEmpty()) {
        setTitle(title);
    } else {
        const QString name = mixData["mix_name"].text();
        const ui::Image logo = name == "go" ? "go_logo" : name == "tone" ? "tone_logo" : "chic_logo";
        navigationItem().setTitleView(make<ui::ImageView>(QRectF(), logo));
    }

    // A last block of type "share" describes the share button; configView has no branch for that
    // type.
    const Value last = mixData["mix_data"][mixData["mix_data"].count() - 1];
    if (const Value offer = last["data"][0]; offer && last["type"].text() == "share") {
        const auto share = make<ui::Button>(QRectF(0, 0, 30, 40));
        share->setImage("share");
        share->on(ui::Tapped, { this, [this, link = shareLinkOf(offer)] { actionJumpByUrl(link); } });
        navigationItem().setRight({ share });
    }
}

void MIXViewController::configView(const Value &mixData)
{
    const Action<const QString &> open { this, &MIXViewController::actionJumpByUrl };
    mainScroview_->setFrame(view().bounds());
    // The templates come before the bars, because appendToHead places each bar at the end of the
    // content so far.
    mixWare_->createTemplate(*mainScroview_, mixData);

    Value tabs;
    for (const Value &item : mixData["mix_data"].elements()) {
        // A block without data gets an empty type, so it matches no branch below.
        const QString type = item["data"] ? item["type"].text() : QString();
        if (type == "tab") {
            // Kept for configKeepTopTab, which builds a second bar from the same entries if
            // pictures follow.
            tabs = item["data"];
            insidetabView_ = make<MIXHomeTab>(QRectF(0, 0, view().width(), 41), tabs.elements(),
                Action<const QString &>(this, &MIXViewController::tabAction));
            appendToHead(insidetabView_);
        } else if (type == "pic_list") {
            // Looks for the floating bar at the time of the call, since that bar is made after the
            // list, and not at all on a page without tabs.
            const auto showTab = [this](bool shows) {
                if (outsidetabView_)
                    outsidetabView_->setHidden(!shows);
            };
            addContainer(make<MIXTableViewPicList>(open, Action<bool>(this, showTab)), item["data"]);
            // The first block with a list ends the loop, as the page holds one table.
            return configKeepTopTab(tabs);
        } else if (type == "single_product") {
            productSegment_ = make<MIXSortBar>(
                QRectF(0, 0, view().width(), 39), Action<const QString &>(this, [this](const QString &code) {
                    // The code serves as both key and sort, so each order has its own entries and
                    // page count in the table.
                    choose({ code, code });
                }));
            // The bar must be in the head before addContainer, which fixes the head's size and
            // looks at productSegment_ for the first sort.
            appendToHead(productSegment_);
            return addContainer(make<MIXTableViewProducList>(item["conf"], open), item["data"]);
        }
    }
    // Reached when no block brought a list. The scroll view then fills the screen itself instead
    // of heading a table.
    fillWith(view(), mainScroview_);
}

void MIXViewController::appendToHead(const Ref<ui::View> &bar)
{
    // With content 300 high, a bar of 41 lands at y 300 and the content grows to 341.
    mainScroview_->add(bar).setY(mainScroview_->contentSize().height());
    mainScroview_->setContentSize({ mainScroview_->width(), bar->frame().bottom() });
}

void MIXViewController::addContainer(const Ref<MIXTableView> &list, const Value &entries)
{
    mixTableView_ = list;
    fillWith(view(), list);
    // As the table's header the head no longer scrolls by itself. It takes the full size of its
    // content, so that the table can scroll all of it.
    mainScroview_->setScrollable(false);
    mainScroview_->setSize(mainScroview_->contentSize());
    list->setHeaderView(mainScroview_);
    refreshTableView({ list->tabIndex(), productSegment_ ? MIXSortBar::DefaultOrder : QString() }, entries);

    list->add(loadMoreView_).setBackground(ChannelGround); // It shows after the first page, however short that is.
    loadMoreView_->setNormalString("轻轻上拉刷新精彩...");
    loadMoreView_->on(ui::Changed, { this, &MIXViewController::loadMoreData });
}

void MIXViewController::configKeepTopTab(const Value &entries)
{
    if (entries.elements().isEmpty())
        return;
    // Runs after addContainer, so this bar is added later than the list and lies over it. It stays
    // hidden until the picture list calls showTab.
    outsidetabView_ = make<MIXHomeTab>(QRectF(0, 0, view().width(), 40), entries.elements(),
        Action<const QString &>(this, &MIXViewController::tabAction));
    view().add(outsidetabView_).setHidden(true);
    outsidetabView_->setBackground(Palette::white);
    outsidetabView_->setShadow({ .opacity = 0.7 });
}

void MIXViewController::tabAction(const QString &key)
{
    // A page may have tabs but no list below them; then a tap just moves the mark.
    if (!mixTableView_)
        return markTab(key);
    choose({ key, lists_.value(mixTableView_->tabIndex()).sort });
}

// A key with pages in the table is shown at once and a pending request is dropped. Otherwise a
// request starts, unless the same choice is already loading. The tap is logged in all three cases.
void MIXViewController::choose(const ListChoice &choice)
{
    const QString &key = choice.key;
    if (mixTableView_->pageCount(key) > 0) {
        mixTableView_->show(key);
        listLoader_.cancel();
    } else if (choice != askedFor_ || !listLoader_.isLoading()) {
        // Marked ahead of the answer. If the request brings no list, markShownList moves the mark
        // back.
        markTab(key);
        loadMoreView_->endRefreshing();
        loadMoreView_->setHidden(true); // Until it is known which list it belongs to.
        loadList(choice);
    }
    if (!key.isEmpty()) {
        UserOperateLog::addUserOperate(
            LogPage::MixChannel, LogEvent::ChannelTab, { .special = pageId_, .others = mixName_ + "#tab=" + key });
    }
}

void MIXViewController::loadMoreData()
{
    const QString key = mixTableView_->tabIndex();
    loadList({ key, lists_.value(key).sort });
}

void MIXViewController::loadList(const ListChoice &choice)
{
    // Must be set before the refresh, because requestList takes no arguments and reads the choice
    // from here.
    askedFor_ = choice;
    listLoader_.refresh();
}

void MIXViewController::requestList()
{
    const auto &[key, sort] = askedFor_;
    mixService_.getMixData({ .pageCode = pageId_,
                               .channelId = channelId_,
                               .tabIndex = key,
                               .sort = sort,
                               .pageIndex = mixTableView_->pageCount(key) + 1 },
        listLoader_.expect(this, &MIXViewController::listDidLoad));
}

void MIXViewController::listDidLoad(const VLMixInfo &reply)
{
    // A reply without a first block leaves lists_ and the table as they are, so the list on show
    // stays.
    if (const Value firstItem = reply.dictOriginalData["mix_data"][0])
        refreshTableView(askedFor_, firstItem["data"]);
    else
        VLToast::showToast(NoData);
}

void MIXViewController::refreshTableView(const ListChoice &choice, const Value &entries)
{
    constexpr qsizetype MostOnALastPage = 2;
    // Three entries or more mean that another page may follow; two, one or none mark the end. Each
    // new page overwrites what the one before it said.
    lists_[choice.key] = { choice.sort, entries.elements().size() > MostOnALastPage };
    mixTableView_->refreshTableView(entries.elements(), choice.key);
}

// However a request has ended, the bars and the control then belong to the list on show.
void MIXViewController::listLoadingDidChange()
{
    if (listLoader_.isLoading())
        return;
    loadMoreView_->endRefreshing();
    markShownList();
}

void MIXViewController::markTab(const QString &key)
{
    for (const Ref<MIXButtonTab> &bar : { insidetabView_, outsidetabView_ }) {
        if (bar)
            bar->mark(key);
    }
}

void MIXViewController::markShownList()
{
    const QString key = mixTableView_->tabIndex();
    // A key that isn't in lists_ yields an empty sort and hasMore false, which hides the control.
    const ListState list = lists_.value(key);
    markTab(key);
    if (productSegment_)
        productSegment_->mark(list.sort);
    loadMoreView_->setHidden(!list.hasMore);
}

void MIXViewController::actionJumpByUrl(const QString &link)
{
    if (!link.isEmpty())
        VLUIUtils::actionForLinkURL(link, pageId_, LogPage::MixChannel, { .logOthers = mixName_ });
}
