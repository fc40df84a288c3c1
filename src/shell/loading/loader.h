#pragma once

#include "core/request/model.h"
#include "kit/refreshing/paging.h"
#include "kit/waiting/covers.h"
#include "ui/screens/view_controller.h"

class PullControl;
class VLTableViewV2;
class VLTMoreFooterView;
namespace ui {
class RefreshControl;
class ScrollView;
}

// Where a screen's loading differs from the usual.
struct LoaderOptions {
    enum class Toast { UnlessCovered, UnlessOffline, Always, Never }; // When a failure's text is shown.
    enum class Login {
        WhenLapsed, // Asked for when the server wants it. Giving up leaves the screen.
        Needed, // The same, and a guest is asked before anything is sent.
        Never, // The server's wish is a failure like any other.
    };

    // Nothing shows that it loads or has failed, unless `didFail` does.
    static LoaderOptions unseen(Action<const VLModel &> didFail = {});

    Waiting waiting = Waiting::spinner(); // While there is no content.
    Waiting refreshing = Waiting::none(); // While the content is asked for again.
    FailureCover failure = FailureCover::picture();
    Toast toast = Toast::UnlessCovered;
    double toastSeconds = 2;
    QList<int> emptyCodes = {}; // Error codes that only say "there is nothing": such a reply is shown.
    Login login = Login::WhenLapsed;
    int firstPage = 1;

    Action<> loginGivenUp = {}; // In place of leaving.
    Action<const VLModel &> didFail = {}; // After the cover or the toast.
    Action<> didChange = {}; // A request has begun or ended: for a row or a spinner that shows isLoading().
};

// A screen's member that loads its content, whole or page by page: waiting, failure, retry and login. The screen says
// only what it requests and what it shows; docs/loading.md has the rules.
//
//     Loader loader_ { this, &Screen::request };
//
//     void Screen::viewDidLoad() { loader_.load(); }
//     void Screen::request() { service_.getDetail(id_, loader_.expect(this, &Screen::show)); } // Or request(int page).
//     void Screen::show(const Detail &detail) { … } // Only good replies, and only that of the newest request.
class Loader : private Paging {
public:
    // Covers lie on the owner's view, or on the owner if it is a view. Any other owner must name a host in setUp().
    template <std::derived_from<Object> Owner, class Operation>
    Loader(Owner *owner, Operation request)
        : Loader(*owner, Action<int>(owner, request))
    {
    }
    ~Loader();

    void setUp(LoaderOptions options);
    void setUp(ui::View &host, LoaderOptions options = {});

    // load() and refresh() drop what is under way.
    void load(); // The first time, for a new query, or when what shows is no longer true: a failure covers it.
    void refresh(); // What shows stays, also after a failure. As load() while there is no content.
    void refresh(const Waiting &waiting); // Behind this, for once. With none, what is covered stays so.
    void refreshOnce(); // For a tap or a pull, which may come again before the answer: the same waits for the first.
    void allowLogin(); // Before a load that the customer asks for: he may have declined a login, and now needs one.
    void loadWhenSeen(); // load(), as soon as the host is in sight: something has changed, or may have.

    void loadMore(); // For a tap or a pull. Nothing while a request is under way, or when all has come.
    void cancel();

    // Content that comes or goes apart from a request.
    void setHasContent(); // From elsewhere, such as the disk. Then refresh().
    void showFirstPage(
        const std::function<void()> &show); // In place of the first load(): the opener has handed it over.
    void doubtContent(); // It may be out of date: the next failure covers it.
    void dropContent(); // With what is under way. The next refresh() is a load().
    void offerRetry(); // What was shown has turned out blank: the failure's cover, without a toast.

    // The callback for the request. One that is dropped uncalled counts as a failure.
    template <class Reply>
    Action<const Reply &> expect(Action<const Reply &> show)
    {
        return step(
            Action<const Reply &>::unowned([this, show](const Reply &reply) { receive(reply, [&] { show(reply); }); }));
    }
    template <class Owner, class Reply>
    Action<const Reply &> expect(Owner *owner, void (Owner::*show)(const Reply &))
    {
        return expect<Reply>({ owner, show });
    }
    using Paging::step;

    void reject(const VLModel &reply); // While showing a reply that turns out to be of no use: it has failed.

    // While showing a page, say whether more follow. Otherwise none does.
    using Paging::setAllLoaded;
    using Paging::setPageCount;

    using Paging::hasMore;
    using Paging::isFirstPage;
    using Paging::isLoading;
    using Paging::page;
    bool isLoadingFirstPage() const { return isLoading() && isFirstPage(); }
    bool hasContent() const { return hasContent_; }
    bool isCovered() const { return !hasContent_ && cover_.isShown(); } // By the waiting or the failure.

    // Controls that ask for a load, and whose waiting ends with it.
    void attach(PullControl &control); // Refreshes at the top, loads more at the bottom.
    void attach(ui::RefreshControl &control);
    void attach(VLTableViewV2 &table); // Its delegate passes the triggers on to refresh() and loadMore().

    // Loads more when the list's end is within `reach` points. A page that has failed waits for the next drag.
    void loadMoreAtEndOf(ui::ScrollView &list, double reach = 100);
    Ref<ui::View> moreFooter(double height = 40); // A spinner, or "加载更多" to tap. Null unless hasMore().

private:
    class EndWatcher;
    class SightWatcher;

    Loader(Object &owner, Action<int> request);
    Action<> action(std::function<void()> work) const; // Keeps the owner, and so this, while it runs.
    ui::View &host() const;

    void showWaiting();
    void retry();
    void send(int page);
    void receive(const VLModel &reply, const std::function<void()> &show);
    void accept(const std::function<void()> &show);
    void fail(const VLModel &reply);
    void cover(const VLModel &failure);
    void showState();

    void logIn(const VLModel &refusal);
    void giveUpLogin(const VLModel &refusal, bool hasLapsed);
    void askAsGuest();

    Object &owner_;
    const Action<int> request_;
    LoaderOptions options_;
    Weak<ui::View> host_;
    ShownCover cover_;
    QList<Action<>> controlEnders_;
    Weak<EndWatcher> endWatcher_;
    Weak<SightWatcher> sightWatcher_;
    Ref<VLTMoreFooterView> moreFooter_;

    bool hasContent_ = false;
    QString customer_; // Who was logged in when the content came.
    std::optional<VLModel> rejected_;
    int loginsBeforeRequest_ = 0;
    int loginRequests_ = 0; // Only the newest one hears that a login was given up.
    bool mayAskForLogin_ = true; // Once; then again after a good reply, or when the customer asks for a load.
};
