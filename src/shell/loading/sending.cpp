/*
 * Carries what a customer has sent from the tap to a told outcome, even after its screen has gone.
 * begin() starts a Request, or asks the customer first if the shared Outbox knows of the same
 * things on their way or without an answer. The Outbox owns the running requests, while a Sending
 * refers to its own one weakly. A reply passes through hear(), which leads to a login and another
 * transmit(), or settles the doubts, calls finish() and only then tells the result.
 */
#include "shell/loading/sending.h"

#include "base/notices.h"
#include "base/program.h"
#include "core/request/outcome.h"
#include "kit/dialogs/alert_view.h"
#include "kit/overlays/toast.h"
#include "kit/panels/side_panel.h"
#include "shell/app_notices.h"
#include "shell/current_customer.h"
#include "shell/login_presenter.h"
#include "shell/tab_bar_controller.h"
#include "ui/screens/navigation_controller.h"
#include "ui/views/window.h"

using AfterLapse = SendingOptions::Login;

static ui::ViewController *screenAround(ui::View &view)
{
    // The walk starts at the view itself and goes outwards, so the innermost screen wins.
    for (ui::Responder *outer = &view; outer; outer = outer->nextResponder()) {
        if (auto *const screen = dynamic_cast<ui::ViewController *>(outer))
            return screen;
    }
    return VLTabBarController::current();
}

Things::Things(const QString &deed, const QStringList &names)
{
    // With the deed "cancel order", the names "7" and "8" give two entries. A later try for "8"
    // alone still meets one of them, while another deed on "8" meets none.
    for (const QString &name : names)
        insert(deed + '\n' + name);
    if (names.isEmpty())
        insert(deed);
}

// From the tap to the outcome, which it tells. It needs neither the screen nor its Sending.
class Sending::Request : public Object {
public:
    Request(Sending &sender, const Things &things, const Transmit &transmit);

    void start();
    void loseSender();
    void forget(); // What has been asked is still done, but nobody hears of it.
    void finish();

    const Things &things() const { return things_; }
    int turn() const { return turn_; }

private:
    void transmit();
    void transmitNow();
    void hear(const VLModel &reply, const std::function<void()> &deliver);
    void logIn(const VLModel &refusal);
    void loginDidEnd(bool isLoggedIn);

    void tellNews(const std::function<void()> &deliver);
    void tellFailure(const VLModel &reply);
    void tellDoubt();

    // Not owned. loseSender() clears it before the Sending is destroyed.
    Sending *sender_;
    // A copy, so a later setUp() doesn't change what is under way.
    const SendingOptions options_;
    const Weak<ui::View> host_;
    Things things_;
    const Transmit transmit_;
    const int turn_ = CurrentCustomer::shared().turn();
    const int doubtsBefore_;
    std::shared_ptr<void> service_;
    ShownCover cover_;
    int loginsBefore_ = 0;
    bool hasAskedForLogin_ = false;
    bool isForgotten_ = false;
};

// All that is on its way, and what has been asked for without an answer.
struct Sending::Outbox : Object {
    struct Doubt {
        Things things;
        int turn;
        int number;
    };

    static Outbox &shared() { return singleInstance<Outbox>(); }

    Outbox()
    {
        observe(AppNotice::customerHasGone, { this, &Outbox::forgetCustomer });
        Program::atFinish(Program::Stage::Screens, Action<>(this, [this] { requests.clear(); }));
    }

    // The answer has been lost, or is still to come: to an earlier visit, or to another screen.
    bool mayHaveDone(const Things &things) const
    {
        // A forgotten request has no things left, so it matches nothing here.
        return std::ranges::any_of(doubts, [&](const Doubt &doubt) { return doubt.things.intersects(things); })
            || std::ranges::any_of(requests, [&](const auto &request) { return request->things().intersects(things); });
    }

    // A success only ends those that were there when it was asked for.
    void endDoubts(const Things &things, int lastNumber)
    {
        doneSinceQuestion.unite(things);
        for (Doubt &doubt : doubts) {
            // If doubt 1 exists when a request is made, that request carries 1. Should another
            // answer be lost meanwhile, that becomes doubt 2, and the first one's success ends 1
            // but leaves 2. A doubt about two names can lose one and stay for the other.
            if (doubt.number <= lastNumber)
                doubt.things -= things;
        }
        doubts.removeIf([](const Doubt &doubt) { return doubt.things.isEmpty(); });
    }

    void forgetCustomer()
    {
        const auto hasGoneSince = [](int turn) { return CurrentCustomer::shared().hasGoneSince(turn); };
        doubts.removeIf([&](const Doubt &doubt) { return hasGoneSince(doubt.turn); });
        // A forgotten request stays listed, and keeps its service, until its finish() runs.
        for (const auto &request : QList(requests)) {
            if (hasGoneSince(request->turn()))
                request->forget();
        }
    }

    QList<Ref<Request>> requests;
    QList<Doubt> doubts; // Of lost answers.
    // Isn't lowered when doubts are removed, or the numbers would no longer tell which came first.
    int doubtCount = 0; // So far.
    QSet<QString> doneSinceQuestion; // Since the customer was last asked whether to repeat something.
};

Sending::Request::Request(Sending &sender, const Things &things, const Transmit &transmit)
    : sender_(&sender)
    , options_(sender.options_)
    , host_(&sender.host())
    , things_(things)
    , transmit_(transmit)
    , doubtsBefore_(Outbox::shared().doubtCount)
{
}

void Sending::Request::start()
{
    // The reference that lasts once Sending::start() has returned, as the Sending's own is weak.
    Outbox::shared().requests.append(this);
    transmit();
}

void Sending::Request::transmit()
{
    // This runs again after a login, when the screen may have gone. The request then goes out
    // without a cover.
    if (host_ && sender_)
        cover_.show(options_.waiting, *host_.get());
    VLUIUtils::whenLoginIsChecked({ this, &Request::transmitNow }); // Or it might go out for somebody unknown.
}

void Sending::Request::transmitNow()
{
    // The customer may have gone, or the sending been cancelled, during the login check. Then
    // nothing is sent.
    if (isForgotten_)
        return finish();
    loginsBefore_ = VLUIUtils::endedLoginCount();
    // Weak, because the service kept in service_ may hold this callback, and a strong reference
    // would close a circle. A reply after finish() finds nobody.
    const auto hear = [request = Weak<Request>(this)](const VLModel &reply, const std::function<void()> &deliver) {
        if (const Ref<Request> heard = request.get())
            heard->hear(reply, deliver);
    };
    service_ = transmit_(hear);
}

void Sending::Request::loseSender()
{
    cover_.end();
    // Both ends are cut together: the Sending is free for its next request, and a second call does
    // nothing.
    if (Sending *const sender = std::exchange(sender_, nullptr))
        sender->request_ = nullptr;
}

void Sending::Request::forget()
{
    isForgotten_ = true;
    things_.clear();
    loseSender();
}

void Sending::Request::finish()
{
    // Removing it from the list may drop the last reference, and the lines below still use the
    // members.
    const Ref<Request> keep = this;
    Outbox::shared().requests.removeOne(this);
    forget();
    service_.reset();
}

void Sending::Request::hear(const VLModel &reply, const std::function<void()> &deliver)
{
    if (isForgotten_)
        return finish();
    // The first refusal sets the flag and leads to a login. If the repeated request is refused
    // too, the flag is already set, and this normally falls through to tellFailure(). A mere check
    // to share doesn't use up that one try.
    if (reply.errorCode == ErrorCode::LoginNeeded && options_.login != AfterLapse::Never
        && (VLUIUtils::hasOnlyCheckToShare(loginsBefore_) || !std::exchange(hasAskedForLogin_, true)))
        return logIn(reply);

    const bool isInDoubt = reply.hasError && isOutcomeUnknown(reply);
    if (isInDoubt && !options_.isHarmlessTwice)
        Outbox::shared().doubts.append({ things_, turn_, ++Outbox::shared().doubtCount });
    else if (!reply.hasError)
        Outbox::shared().endDoubts(things_, doubtsBefore_);
    // After the doubts, since this empties things_, and before the telling, so that `done` finds
    // the Sending free and may send again at once.
    finish();
    if (isInDoubt)
        tellDoubt();
    else if (reply.hasError)
        tellFailure(reply);
    else if (options_.news.isEmpty())
        deliver();
    else
        tellNews(deliver);
}

void Sending::Request::logIn(const VLModel &refusal)
{
    cover_.end(); // A mask would lie over the login.
    const bool isInSight = sender_ && host_ && host_.get()->isInWindow();
    // Out of sight, it may still join a login that is there to share, but doesn't open one.
    if (!isInSight && !VLUIUtils::hasLoginToShare(loginsBefore_)) {
        finish(); // A login must not jump up over a screen that the customer has gone on to.
        return tellFailure(refusal);
    }
    ui::ViewController *const screen = isInSight ? screenAround(*host_.get()) : VLTabBarController::current();
    VLUIUtils::shareLogin(loginsBefore_, { this, &Request::loginDidEnd }, screen);
}

// If somebody else has logged in, this has been forgotten.
void Sending::Request::loginDidEnd(bool isLoggedIn)
{
    if (isForgotten_)
        return finish();
    if (isLoggedIn)
        return transmit();
    finish();
    options_.notDone();
}

// What a screen opens in another tab, or below a link that has been waiting for this, isn't seen.
void Sending::Request::tellNews(const std::function<void()> &deliver)
{
    // Looked up before deliver(), which may itself close this screen or open another.
    ui::ViewController *const screen = host_ ? screenAround(*host_.get()) : nullptr;
    const bool isInSight = screen && screen->isOnStack() && screen->navigationController() == VLUIUtils::selectedTab()
        && !ui::window().isAwaited();
    deliver();
    if (!isInSight)
        VLAlertView::callAlertWhenFree({}, options_.news, { "确定" });
}

void Sending::Request::tellFailure(const VLModel &reply)
{
    options_.notDone();
    // A network failure gets the toast even if `refused` is set, as the shop hasn't said anything.
    if (options_.refused && !reply.isNetworkFailure())
        options_.refused(reply);
    else
        VLToast::showToast(reply.getErrorMsg(), options_.toastSeconds);
}

void Sending::Request::tellDoubt()
{
    constexpr auto NoAnswer = "网络异常，没有收到结果";
    if (options_.isHarmlessTwice) {
        VLToast::showToast(NoAnswer, options_.toastSeconds);
    } else {
        VLAlertView::callAlertWhenFree(NoAnswer, options_.doubt, { "确定" });
        notify(AppNotice::answerWasLost);
    }
    options_.reload();
}

Sending::~Sending()
{
    leave();
}

void Sending::leave()
{
    // Otherwise the request would keep a pointer to a destroyed Sending.
    if (request_)
        request_.get()->loseSender();
}

void Sending::setUp(ui::View &host, SendingOptions options)
{
    host_ = &host;
    setUp(std::move(options));
}

ui::View &Sending::host() const
{
    if (host_)
        return *host_.get();
    auto *const screen = dynamic_cast<ui::ViewController *>(&owner_);
    // An owner that is neither a screen nor a view makes this cast throw.
    return screen ? screen->view() : dynamic_cast<ui::View &>(owner_);
}

bool Sending::begin(const Things &things, const Transmit &transmit)
{
    if (isBusy())
        return false;
    if (options_.isHarmlessTwice || !Outbox::shared().mayHaveDone(things)) {
        start(things, transmit);
        return true;
    }
    // The first answer may come while he thinks. What has succeeded isn't repeated: the news waits behind the question.
    Outbox::shared().doneSinceQuestion.clear();
    const auto repeat = [=, this] {
        // Asked again, since another sending may have begun while the question stood. contains()
        // holds only if all of the things have been done since.
        if (!isBusy() && !Outbox::shared().doneSinceQuestion.contains(things))
            start(things, transmit);
    };
    VLAlertView::askWhenFree("可能重复提交", "上次提交没有收到回复，可能已经成功。\n确定要再提交一次吗？",
        { "再次提交", { &owner_, repeat } }, { { "取消" } });
    return false;
}

void Sending::start(const Things &things, const Transmit &transmit)
{
    const auto request = make<Request>(*this, things, transmit);
    // Set before start(), so that an answer that comes at once can clear it through loseSender().
    request_ = request.get();
    request->start();
}

void Sending::rest()
{
    isResting_ = true;
    restingCover_.show(options_.waiting, host());
}

void Sending::cancel()
{
    isResting_ = false;
    restingCover_.end();
    // No doubt is recorded, so the same things can be sent again without a question on this one's
    // account.
    if (request_)
        request_.get()->finish();
}
