#include "kit/web/page_frame.h"

#include "core/request/model.h"
#include "core/support/links.h"
#include "kit/overlays/toast.h"
#include "kit/view_parts.h"
#include "ui/controls/button.h"
#include "ui/controls/progress_bar.h"
#include "ui/controls/spinner.h"
#include "ui/screens/navigation_controller.h"
#include "ui/touch/keys.h"
#include "ui/views/window.h"

constexpr double PatienceSeconds = 60; // With a server, until its page begins to come.
constexpr int LeastMilliseconds = 5000; // Of the engine's own time, if ours jumps.
constexpr double FirstProgress = 0.1; // All that shows until then.
constexpr double DrawingSeconds = 0.3;

// In place of the navigation bar, or below it to say whose page this is.
class PageHeader : public ui::View {
public:
    static constexpr double Height = 44;

    PageHeader(double width, const Action<> &retry)
        : View({ 0, 0, width, Height })
        , title_(addLabel(*this, {}, {}, 17, Palette::ink, Qt::AlignCenter))
        , retry_(add(ui::barButton("刷新", retry)))
    {
        setBackground(Palette::white);
        UIFactory::addLine(*this, UIFactory::AtBottom);
        setHidden(true);
    }

    void setBack(const QString &title, const Action<> &leave)
    {
        ownTitle_ = title;
        ui::Button &back = add(make<ui::Button>(QRectF(0, 0, Height, Height)));
        back.setImage("nav_back");
        back.on(ui::Tapped, { this, [leave] { leave(); } });
        ui::Keys::setRole(back, ui::Keys::Role::Cancel);
        hasBack_ = true;
    }

    bool hasBack() const { return hasBack_; }

    void nameStranger(const QString &host)
    {
        title_.setText(host.isEmpty() ? ownTitle_ : host);
        title_.setLineBreak(ui::LineBreak::CutHead); // A host's owner stands at its end.
        retry_.setHidden(host.isEmpty());
    }

private:
    void layout() override
    {
        constexpr double Margin = 12;
        title_.setFrame(bounds().adjusted(Height + Margin, 0, -Height - Margin, 0));
        retry_.setX(hasBack_ ? width() - Margin - retry_.width() : Margin);
    }

    ui::Label &title_;
    ui::Button &retry_;
    QString ownTitle_;
    bool hasBack_ = false;
};

static VLModel failureWith(int errorCode)
{
    VLModel failure;
    failure.hasError = true;
    failure.errorCode = errorCode;
    return failure;
}

PageFrame::PageFrame(QRectF frame)
    : View(frame)
    , spinner_(make<ui::Spinner>(QRectF(0, 0, 25, 25)))
    , bar_(make<ui::ProgressBar>(QRectF(0, 0, width(), ui::ProgressBar::Height)))
    , header_(make<PageHeader>(width(), Action<>(this, &PageFrame::retry)))
{
    add(page_).setFrame(bounds());
    page_->setResizing(ui::FlexibleSize);
    page_->setDelegate(this);
    add(covers_).setFrame(bounds());
    covers_->setResizing(ui::FlexibleSize);
    covers_->setInteractive(false);
    covers_->add(spinner_);
    add(header_).setResizing(ui::FlexibleWidth);
    add(bar_).setResizing(ui::FlexibleWidth);
    bar_->setBackground(Palette::clear);
    bar_->setAlpha(0);
}

PageFrame::~PageFrame()
{
    setWaiting(false);
}

void PageFrame::setUp(PageOptions options)
{
    options_ = std::move(options);
}

void PageFrame::fill(ui::ViewController &screen)
{
    screen.view().setBackground(Palette::white);
    screen.view().add(Ref(this)).setFrame(screen.view().bounds().adjusted(0, ui::StatusBar::Height, 0, 0));
    setResizing(ui::FlexibleSize);
    header_->setBack(screen.title(), { &screen, [&screen] { screen.leave(); } });
    bar_->setY(PageHeader::Height - bar_->height());
    showHeader();
}

void PageFrame::load(const net::Request &request)
{
    begin([this, request] { page_->load(request); });
}

void PageFrame::loadHtml(const QString &html, const QString &baseUrl)
{
    begin([this, html, baseUrl] { page_->loadHtml(html, baseUrl); });
}

void PageFrame::reload()
{
    begin([this] { page_->reload(); });
}

void PageFrame::stop()
{
    page_->stop();
    setWaiting(false);
}

void PageFrame::begin(std::function<void()> load)
{
    load_ = std::move(load);
    hasPage_ = hadPage_ = isConcluded_ = false;
    setWaiting(true);
    load_();
}

void PageFrame::showFailure(const VLModel &failure)
{
    stop(); // A page that still comes is not the one that was meant.
    cover(failure);
}

void PageFrame::conclude()
{
    isConcluded_ = true;
}

void PageFrame::retry()
{
    cover_.end(); // Its ground stays until the new page begins.
    options_.retry ? options_.retry() : begin(load_);
}

// The engine itself would wait for ever.
void PageFrame::giveUp()
{
    if (!sinceRequest_.hasExpired(LeastMilliseconds))
        return patience_.once(1, { this, &PageFrame::giveUp });
    if (!page_->isLoading())
        return; // The customer is being asked whether to post again.
    page_->stop();
    didFailLoad(*page_);
}

void PageFrame::layout()
{
    spinner_->setPosition(bounds().center());
}

void PageFrame::didChangeWindow()
{
    if (isInWindow() && load_ && !hasPage_ && !isConcluded_ && !page_->isLoading() && !isCovered_)
        retry();
}

bool PageFrame::shouldLoad(ui::WebPage &page, const QString &url, bool tapped)
{
    const ui::LinkSource source = page.linkSource();
    const bool isAllowed = delegate_->shouldLoad(page, url, tapped);
    if (isAllowed && !source.staysInFrame) {
        asksForPage_ = VLFunction::isWebAddress(url);
    } else if (!isAllowed && source.way == ui::LinkSource::Way::Redirect) {
        asksForPage_ = false;
        after(0, { this, &PageFrame::redirectDidEnd }); // It has started, and nothing else will tell of its end.
    }
    return isAllowed;
}

void PageFrame::redirectDidEnd()
{
    if (!page_->isLoading())
        didFailLoad(*page_);
}

void PageFrame::didStartLoad(ui::WebPage &page)
{
    setWaiting(true);
    delegate_->didStartLoad(page);
}

void PageFrame::didLoadResources(ui::WebPage &, int finished, int started)
{
    patience_.stop();
    if (isCovered_)
        reveal(); // The new page has begun to take the old one's place.
    if (started > 0)
        bar_->setProgress(std::max(bar_->progress(), double(finished) / started), ui::Animated::Yes);
}

void PageFrame::didFinishLoad(ui::WebPage &page)
{
    setWaiting(false);
    hadPage_ = std::exchange(hasPage_, true);
    uncover();
    delegate_->didFinishLoad(page);

    // A refusal may come with a good status, too, and has no way on of its own. So has half an answer.
    if (header_->hasBack() || options_.doubt)
        page.whenDeadEnd({ this, [this] { isAtHome_ ? pageDidBreak(hadPage_) : void(); } });
}

void PageFrame::pageDidBreak(bool mayHaveSent)
{
    cover(failureWith(ErrorCode::Unreadable));
    if (mayHaveSent)
        options_.doubt();
}

void PageFrame::didShowErrorPage(ui::WebPage &page)
{
    isAtHome_ = false;
    if (hadPage_)
        options_.doubt();
    page.whenDeadEnd({ this, [this] { cover(failureWith(ErrorCode::Unreadable)); } }, { this, &PageFrame::showHeader });
}

// A page that was there stays, also when a link has led to no page at all.
void PageFrame::didFailLoad(ui::WebPage &page)
{
    setWaiting(false);
    delegate_->didFailLoad(page);
    if (page.isLoading() || isConcluded_)
        return;
    if (!hasPage_)
        nothingDidCome();
    else if (asksForPage_ && !page.wasBrokenOff())
        page.whenStuck({ this, &PageFrame::nothingDidCome },
            { this, [this] { options_.doubt ? options_.doubt() : VLToast::showToast("页面加载失败"); } });
}

// In place of the first page, of one that had hardly begun, or of one that could only forward.
void PageFrame::nothingDidCome()
{
    cover(failureWith(ErrorCode::NoNetwork));
    if (hadPage_ || page_->wasUsed())
        options_.doubt();
}

void PageFrame::didLosePage(ui::WebPage &page)
{
    delegate_->didLosePage(page);
    pageDidBreak(std::exchange(hasPage_, false) && page.wasUsed());
}

void PageFrame::didFallSilent(ui::WebPage &page, bool isSilent)
{
    if (isSilent)
        pageDidBreak(hasPage_ && page.wasUsed());
    else if (hasPage_ && !page.isLoading())
        uncover();
}

void PageFrame::setWaiting(bool isWaiting)
{
    sinceRequest_.start();
    isWaiting ? patience_.once(PatienceSeconds, { this, &PageFrame::giveUp }) : patience_.stop();
    if (std::exchange(isWaiting_, isWaiting) == isWaiting)
        return;
    ui::StatusBar::setBusy(isWaiting);
    if (!options_.showsBar) {
        isWaiting ? spinner_->start() : spinner_->stop();
    } else if (!isWaiting) {
        ui::animate(0.3, [this] { bar_->setAlpha(0); }, { .delay = 0.5 });
    } else if (!hasPage_) {
        bar_->setProgress(FirstProgress);
        bar_->setAlpha(1);
    }
}

void PageFrame::cover(const VLModel &failure)
{
    constexpr double RoomForPicture = 300;
    endEditing(); // The keyboard of a field in the page would lie over the button.
    setWaiting(false);
    bar_->setAlpha(0);
    isCovered_ = true;
    covers_->setInteractive(true);
    covers_->setBackground(Palette::page);
    cover_.show(height() < RoomForPicture ? FailureCover::line() : options_.failure, *covers_, failure,
        { this, &PageFrame::retry });
    isAtHome_ = false;
    showHeader();
}

void PageFrame::reveal()
{
    isCovered_ = false;
    cover_.end();
    covers_->setInteractive(false);
    covers_->setBackground(Palette::clear);
}

void PageFrame::uncover()
{
    reveal();
    isAtHome_ = options_.hosts.isEmpty() || !VLFunction::isWebAddress(page_->url())
        || VLFunction::isWebAddressOn(options_.hosts, page_->url());
    showHeader();
}

void PageFrame::showHeader()
{
    const bool isStranger = hasPage_ && !isAtHome_ && !isCovered_;
    header_->nameStranger(isStranger ? VLFunction::hostOf(page_->url()) : QString());
    header_->setInteractive(!isAtHome_ && (isStranger || header_->hasBack()));
    const auto hideUnlessNeeded = [this] { header_->setHidden(!header_->isInteractive()); };
    // There would be no bar at all until the page has drawn its own.
    isAtHome_ && header_->hasBack() ? after(DrawingSeconds, { this, hideUnlessNeeded }) : hideUnlessNeeded();
    const double top = isStranger ? PageHeader::Height : 0;
    if (page_->y() != top)
        page_->setFrame(bounds().adjusted(0, top, 0, 0));
}
