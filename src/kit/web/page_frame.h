#pragma once

#include "base/clock.h"
#include "kit/waiting/covers.h"
#include "net/http.h"
#include "ui/web/web_page.h"

#include <QElapsedTimer>

namespace ui {
class ProgressBar;
class Spinner;
class ViewController;
}
class PageHeader;
struct VLModel;

// Where a web page differs from the usual.
struct PageOptions {
    QStringList hosts = {}; // Whose pages belong in this place. None: everybody's.
    FailureCover failure = FailureCover::picture();
    Action<> retry = {}; // In place of the last load, as for an address that is signed for the moment.
    Action<> doubt = {}; // A page that was there has gone wrong. What it has sent may have arrived all the same.
    bool showsBar = false; // How much of the first page has come, in place of the spinner.
};

// The place of every web page. Whatever the page does, the customer sees that it loads or has failed, can try again and
// can leave. What doesn't belong here, such as a hotel's login, lies below a header that names its host.
class PageFrame : public ui::View, public ui::WebDelegate {
public:
    explicit PageFrame(QRectF frame = {});
    ~PageFrame() override;

    void setUp(PageOptions options);
    void setHosts(const QStringList &hosts) { options_.hosts = hosts; }
    void setDelegate(Weak<ui::WebDelegate> delegate) { delegate_ = std::move(delegate); } // As if it were the page's.

    // For a screen without a navigation bar: all of it below the status bar, with a header until the page brings its
    // own.
    void fill(ui::ViewController &screen);

    void load(const net::Request &request);
    void loadHtml(const QString &html, const QString &baseUrl = {});
    void reload();
    void stop(); // Without a page, it loads again when it comes back in sight.
    void conclude(); // The page has had its say: until the next load, what becomes of it is no failure.
    bool hasPage() const { return hasPage_; } // One has come since the last load.
    void showFailure(const VLModel &failure); // Such as when not even the page's address has come.
    ui::WebPage &page() { return *page_; }
    ui::View &covers() { return *covers_; } // For those of whoever asks for the address: the header stays in reach.

protected:
    bool shouldLoad(ui::WebPage &page, const QString &url, bool tapped) override;
    void didStartLoad(ui::WebPage &page) override;
    void didLoadResources(ui::WebPage &page, int finished, int started) override;
    void didFinishLoad(ui::WebPage &page) override;
    void didShowErrorPage(ui::WebPage &page) override;
    void didFailLoad(ui::WebPage &page) override;
    void didLosePage(ui::WebPage &page) override;
    void didFallSilent(ui::WebPage &page, bool isSilent) override;

private:
    void layout() override;
    void didChangeWindow() override;

    void begin(std::function<void()> load);
    void retry();
    void giveUp();
    void redirectDidEnd();
    void pageDidBreak(bool mayHaveSent);
    void nothingDidCome();
    void setWaiting(bool isWaiting);
    void cover(const VLModel &failure);
    void reveal();
    void uncover();
    void showHeader();

    const Ref<ui::WebPage> page_ = make<ui::WebPage>();
    const Ref<ui::View> covers_ = make<ui::View>();
    const Ref<ui::Spinner> spinner_;
    const Ref<ui::ProgressBar> bar_;
    const Ref<PageHeader> header_;
    ShownCover cover_;
    Timer patience_;
    QElapsedTimer sinceRequest_;

    PageOptions options_;
    Weak<ui::WebDelegate> delegate_;
    std::function<void()> load_; // The last one.
    bool hasPage_ = false;
    bool hadPage_ = false; // And one before that.
    bool isConcluded_ = false;
    bool isAtHome_ = false; // It belongs here, so it has a way back of its own.
    bool asksForPage_ = false; // The last link, and not for a telephone.
    bool isWaiting_ = false;
    bool isCovered_ = false; // By a failure, and until the next page begins.
};
