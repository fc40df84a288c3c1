/*
 * Runs page requests and keeps what is shown in step with them. Paging calls send(), which notes
 * the login count and calls the owner's request; the answer comes back through receive(), which
 * leads to accept(), fail() or logIn(). A login that succeeds asks again, and one given up ends in
 * giveUpLogin(). hasContent_ decides how a failure looks: with content the page stays, without it
 * the failure covers the host. showState() makes footers and pulled controls stop waiting when
 * nothing is under way.
 */
#include "shell/loading/loader.h"

#include "core/session/user_info.h"
#include "kit/overlays/toast.h"
#include "kit/refreshing/pull_control.h"
#include "kit/tables/table_view_v2.h"
#include "kit/waiting/unanswered.h"
#include "shell/login_presenter.h"
#include "ui/screens/navigation_controller.h"

using LoginRule = LoaderOptions::Login;

// Lies unseen in a list, where it hears of every scroll step without being the delegate.
class Loader::EndWatcher : public ui::View {
public:
    EndWatcher(double reach, Action<> didReachEnd)
        : reach_(reach)
        , didReachEnd_(std::move(didReachEnd))
    {
        setHidden(true);
    }

    // Remembers the latest drag, so that check() stays silent until the customer drags anew.
    void waitForNextDrag() { spentDrag_ = list() ? list()->dragCount() : 0; }
    void stopWaitingForDrag() { spentDrag_.reset(); }

    void check()
    {
        // An empty spentDrag_ differs from any count. With content 2000 high and a reach of 300,
        // the end counts as reached once the visible part goes down to 1700.
        if (list() && list()->height() > 0 && spentDrag_ != list()->dragCount()
            && list()->visibleContent().bottom() + reach_ >= list()->contentSize().height())
            didReachEnd_();
    }

private:
    ui::ScrollView *list() const { return static_cast<ui::ScrollView *>(superview()); }
    void superviewDidScroll() override { check(); }

    const double reach_;
    const Action<> didReachEnd_;
    std::optional<int> spentDrag_;
};

// Lies unseen in the host until that comes into sight.
class Loader::SightWatcher : public ui::View {
public:
    explicit SightWatcher(Action<> didComeIntoSight)
        : didComeIntoSight_(std::move(didComeIntoSight))
    {
        setHidden(true);
    }

private:
    void didChangeWindow() override
    {
        // Taking the view out may release its last owner, and the action is still needed after
        // that.
        const Ref<ui::View> keep = this;
        if (!isInWindow())
            return;
        removeFromSuperview();
        didComeIntoSight_();
    }

    const Action<> didComeIntoSight_;
};

// False if the view lies in no screen that can be popped.
static bool leaveScreenAround(ui::View &view)
{
    for (ui::Responder *outer = &view; outer; outer = outer->nextResponder()) {
        auto *const screen = dynamic_cast<ui::ViewController *>(outer);
        const ui::NavigationController *const stack = screen ? screen->navigationController() : nullptr;
        if (stack && stack->top() == screen && stack->screens().size() > 1) {
            screen->leave();
            return true;
        }
    }
    return false;
}

LoaderOptions LoaderOptions::unseen(Action<const VLModel &> didFail)
{
    return { .waiting = Waiting::none(),
        .failure = FailureCover::none(),
        .toast = Toast::Never,
        .login = Login::Never,
        .didFail = std::move(didFail) };
}

Loader::Loader(Object &owner, Action<int> request)
    : Paging({ &owner, [this](int page) { send(page); } }, 1, { &owner, [this] { fail(unansweredReply()); } })
    , owner_(owner)
    , request_(std::move(request))
{
}

Loader::~Loader() = default;

void Loader::setUp(LoaderOptions options)
{
    options_ = std::move(options);
    setFirstPage(options_.firstPage);
}

void Loader::setUp(ui::View &host, LoaderOptions options)
{
    host_ = &host;
    setUp(std::move(options));
}

Action<> Loader::action(std::function<void()> work) const
{
    return { &owner_, std::move(work) };
}

ui::View &Loader::host() const
{
    if (host_)
        return *host_.get();
    auto *const screen = dynamic_cast<ui::ViewController *>(&owner_);
    // An owner that is neither a screen nor a view needs a host from setUp(): the cast to a
    // reference throws otherwise.
    return screen ? screen->view() : dynamic_cast<ui::View &>(owner_);
}

void Loader::allowLogin()
{
    mayAskForLogin_ = true;
}

void Loader::load()
{
    // Unlike refresh(), this forgets the old content first, so the full waiting comes up and a
    // failure covers the page.
    hasContent_ = false;
    place_ = {};
    refresh();
}

void Loader::refresh()
{
    showWaiting();
    Paging::refresh();
}

void Loader::refresh(const Waiting &waiting)
{
    // If a cover is up and the caller's waiting shows nothing, the usual waiting takes its place,
    // so that an old failure doesn't stay during the new request.
    cover_.show(isCovered() && !waiting.show ? options_.waiting : waiting, host());
    Paging::refresh();
}

void Loader::refreshOnce()
{
    if (!isLoadingFirstPage())
        refresh();
}

void Loader::loadWhenSeen()
{
    if (host().isInWindow())
        return load();
    // Old content and requests go at once. The watcher loads when the host comes into a window,
    // and a second call before that adds no other.
    dropContent();
    const auto loadNow = [this] {
        if (!isLoading()) // The screen may have asked by itself.
            load();
    };
    if (!sightWatcher_)
        sightWatcher_ = &host().add(make<SightWatcher>(action(loadNow)));
}

void Loader::showWaiting()
{
    ui::View &view = host(); // First: a screen's view loads when asked for, and the options come with it.
    cover_.show(hasContent_ ? options_.refreshing : options_.waiting, view);
}

void Loader::loadMore()
{
    if (hasMore())
        Paging::loadMore();
    if (!isLoading())
        showState(); // A control that has asked in vain must not wait.
}

void Loader::cancel()
{
    Paging::cancel();
    cover_.end();
    showState();
}

void Loader::setHasContent()
{
    hasContent_ = true;
    cover_.end();
}

void Loader::showFirstPage(const std::function<void()> &show)
{
    accept(show);
}

void Loader::doubtContent()
{
    hasContent_ = false;
}

void Loader::dropContent()
{
    hasContent_ = false;
    place_ = {};
    cancel();
}

void Loader::offerRetry()
{
    hasContent_ = false;
    if (!isLoading())
        cover({});
}

void Loader::retry()
{
    if (isLoading())
        return;
    allowLogin();
    // A failure cover that waits by itself stays up, so no other waiting is shown.
    if (options_.failure.waitsItself)
        Paging::refresh();
    else
        refresh();
}

void Loader::send(int page)
{
    // Noted before the request leaves: receive() and logIn() pass it on to find out whether there
    // is a login to share.
    loginsBeforeRequest_ = VLUIUtils::endedLoginCount();
    showState();
    if (options_.login != LoginRule::Needed || VLUIUtils::isLogin())
        return request_(page);

    // Made up here, so that a request that needs a login goes the same way as one that the shop
    // has refused.
    VLModel refusal;
    refusal.hasError = true;
    refusal.errorCode = ErrorCode::LoginNeeded;
    logIn(refusal);
}

void Loader::receive(const VLModel &reply, const std::function<void()> &show)
{
    const Ref<Object> keep = &owner_;
    // A reply that comes after cancel() finds nothing under way and is dropped.
    if (!isLoading())
        return;
    if (reply.errorCode == ErrorCode::LoginNeeded && options_.login != LoginRule::Never) {
        // A login must not jump up over a screen that the customer has gone on to.
        const bool mayShow = host().isInWindow() || VLUIUtils::hasLoginToShare(loginsBeforeRequest_);
        return mayShow ? logIn(reply) : fail(reply);
    }
    // A code in emptyCodes counts as an answer and is accepted, but a network failure fails
    // whatever its code.
    if (reply.hasError && (reply.isNetworkFailure() || !options_.emptyCodes.contains(reply.errorCode)))
        return fail(reply);
    accept(show);
}

void Loader::accept(const std::function<void()> &show)
{
    const Place placeBefore = place_;
    customer_ = VLUserInfo::sharedUserInfo().custId;
    const bool hadContent = std::exchange(hasContent_, true);
    mayAskForLogin_ = true;
    endRequest(true);
    setAllLoaded(true);
    cover_.end();

    // Showing moves the list, which must not ask for the next page halfway through.
    const Ref<EndWatcher> watcher = endWatcher_.get();
    if (watcher)
        watcher->waitForNextDrag();
    show();
    // show() may have called reject(). Place and content flag then go back to what they were, and
    // the reply fails like any other.
    if (const auto rejected = std::exchange(rejected_, std::nullopt)) {
        place_ = placeBefore;
        hasContent_ = hadContent;
        return fail(*rejected);
    }
    showState();
    if (watcher) {
        // A page too short to scroll brings no scroll step, so the end is checked once here and
        // the next page asked for if need be.
        watcher->stopWaitingForDrag();
        watcher->check();
    }
}

void Loader::reject(const VLModel &reply)
{
    rejected_ = reply;
}

void Loader::fail(const VLModel &reply)
{
    using enum LoaderOptions::Toast;
    cover(reply);
    const bool isCovered = !hasContent_ && options_.failure.show;
    const bool isOffline = reply.errorCode == ErrorCode::NoNetwork;
    const auto rule = options_.toast;
    // With content on screen there is no cover, so UnlessCovered shows the toast; UnlessOffline is
    // silent just for NoNetwork.
    if (rule == Always || (rule == UnlessCovered && !isCovered) || (rule == UnlessOffline && !isOffline))
        VLToast::showToast(reply.getErrorMsg(), options_.toastSeconds);
    options_.didFail(reply);
}

void Loader::cover(const VLModel &failure)
{
    endRequest(false);
    // Without this, each further scroll step at the end could send the failed request again.
    if (endWatcher_)
        endWatcher_.get()->waitForNextDrag();
    cover_.end();
    showState();
    if (!hasContent_)
        cover_.show(options_.failure, host(), failure, action([this] { retry(); }));
}

void Loader::showState()
{
    if (moreFooter_ && isLoading())
        moreFooter_->startWaiting();
    else if (moreFooter_)
        moreFooter_->stopWaiting();
    if (!isLoading()) {
        // Goes over a copy, so an action that attaches a control doesn't disturb the loop.
        for (const Action<> &end : QList(controlEnders_))
            end();
    }
    options_.didChange();
}

// The request counts as under way until the login has ended.
void Loader::logIn(const VLModel &refusal)
{
    const bool isOnlyChecked = VLUIUtils::hasOnlyCheckToShare(loginsBeforeRequest_);
    if (!isOnlyChecked) {
        // The exchange uses up the permission even if there is a login to share. It comes back
        // with allowLogin() or an accepted answer; until then a further refusal with no login to
        // share fails, instead of bringing up login after login.
        if (!std::exchange(mayAskForLogin_, false) && !VLUIUtils::hasLoginToShare(loginsBeforeRequest_))
            return fail(refusal);
        cover_.end(); // A mask would lie over the login.
    }

    const auto askOnceMore = step(Action<const bool &>(&owner_, [this] {
        if (hasContent_ && customer_ != VLUserInfo::sharedUserInfo().custId)
            return load(); // One customer's page must not follow another's.
        if (isFirstPage())
            showWaiting();
        askAgain();
    }));
    // The number marks this login: if another was asked for meanwhile, giving up this one does
    // nothing. Whether the client still counted as logged in is noted now, before the login
    // changes that.
    const auto loginDidEnd = [=, this, request = ++loginRequests_, hasLapsed = VLUIUtils::isLogin()](bool isLoggedIn) {
        if (isOnlyChecked && !VLUIUtils::hasOnlyCheckToShare(loginsBeforeRequest_))
            mayAskForLogin_ = false; // Nothing new is known, and he has declined only just now.
        if (isLoggedIn)
            askOnceMore(true);
        else if (request == loginRequests_)
            giveUpLogin(refusal, hasLapsed);
    };
    VLUIUtils::shareLogin(loginsBeforeRequest_, { &owner_, loginDidEnd });
}

void Loader::giveUpLogin(const VLModel &refusal, bool hasLapsed)
{
    cancel(); // The screen may have asked again as it came back into sight.
    // leaveScreenAround() runs only if no loginGivenUp is set, and does the leaving itself. If the
    // screen stays, a lapsed login goes on as a guest, and somebody who wasn't logged in gets the
    // refusal as a failure.
    const bool stays = options_.loginGivenUp || !leaveScreenAround(host());
    if (stays && hasLapsed)
        askAsGuest();
    else if (stays)
        cover(refusal);
    options_.loginGivenUp();
}

// The login has lapsed, and who has declined a new one goes on without, as soon as the client knows that.
void Loader::askAsGuest()
{
    if (!VLUIUtils::isLogin())
        return refresh();
    // The client still counts as logged in, so the request waits until the shared login has ended,
    // whatever its result.
    const auto ask = step(Action<const bool &>(&owner_, [this] { refresh(); }));
    showWaiting();
    VLUIUtils::shareLogin(VLUIUtils::endedLoginCount(), { &owner_, [ask] { ask(true); } });
}

void Loader::attach(PullControl &control)
{
    const bool refreshes = control.refreshPosition() == ListEnd::Top;
    const auto pulled = [this, refreshes] {
        // A pull is the customer's own wish, so it may bring up a login again. A control at the
        // top refreshes, any other loads more.
        allowLogin();
        refreshes ? refreshOnce() : loadMore();
    };
    control.on(ui::Changed, { &owner_, pulled });
    // showState() calls this when nothing is under way, so a pulled control stops however the
    // request ended.
    controlEnders_.append({ &control, &PullControl::endRefreshing });
}

void Loader::attach(ui::RefreshControl &control)
{
    const auto pulled = [this] {
        allowLogin();
        refreshOnce();
    };
    control.on(ui::Changed, { &owner_, pulled });
    controlEnders_.append({ &control, &ui::RefreshControl::endRefreshing });
}

void Loader::attach(VLTableViewV2 &table)
{
    controlEnders_.append({ &table, &VLTableViewV2::doneLoading });
}

void Loader::loadMoreAtEndOf(ui::ScrollView &list, double reach)
{
    const auto didReachEnd = [this] {
        if (hasMore())
            Paging::loadMore();
    };
    // One watcher at a time: an earlier list must not go on asking for pages.
    if (endWatcher_)
        endWatcher_.get()->removeFromSuperview();
    endWatcher_ = &list.add(make<EndWatcher>(reach, action(didReachEnd)));
}

Ref<ui::View> Loader::moreFooter(double height)
{
    if (!hasMore())
        return {};
    if (!moreFooter_)
        moreFooter_ = make<VLTMoreFooterView>(host().width(), action([this] { loadMore(); }));
    moreFooter_->setHeight(height);
    return moreFooter_;
}
