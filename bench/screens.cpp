// Opens each screen once, and says how long that held the main thread at a stretch. Then opens and closes it a hundred
// times, and a hundred times more, and says how much more memory is in use after each hundred.
// The web engine gives its memory back late and in lumps, so only the sums count for web pages.
// All screens take ten minutes. The program's arguments choose some, by a part of their link or name.

#include "measure.h"
#include "stage.h"

#include "app/app_delegate.h"
#include "app/unlinked_screens.h"
#include "base/clock.h"
#include "base/threads.h"
#include "core/images/web_image_engine.h"
#include "core/logs/user_operate_log.h"
#include "core/request/identity.h"
#include "core/session/user_info.h"
#include "sampleshop/state/account/customer.h"
#include "shell/links/router.h"
#include "shell/tab_bar_controller.h"
#include "support/customer.h"
#include "support/places.h"
#include "ui/views/parts/kept_pictures.h"
#include "ui/web/web_page.h"

#include <QApplication>
#include <QFont>
#include <QThread>

#include <malloc.h>

namespace {

constexpr int Rounds = 100;
constexpr int WarmUpRounds = 3;
constexpr int LoadingSteps = 3; // The reply, the pictures that it names, and their fading in.
constexpr double SlowMilliseconds = 16;
constexpr qint64 NotableKilobytes = 1000; // Less comes and goes with the banner on home.

QStringList chosenScreens(const QStringList &parts)
{
    QStringList all;
    for (const Place &place : Places)
        all += place.link;
    all += UnlinkedScreens::names();
    all.removeIf([&](const QString &screen) {
        return !parts.isEmpty()
            && std::ranges::none_of(parts, [&](const QString &part) { return screen.contains(part); });
    });
    return all;
}

void letItLoad()
{
    for (int quiet = 0; quiet < 3; quiet = net::isBusy() || Threads::isBusy() ? 0 : quiet + 1) {
        QCoreApplication::processEvents();
        QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
        QThread::usleep(200);
    }
    ui::Customer::wait(0.5);
}

void open(const QString &screen)
{
    screen.contains("://") ? VLUIUtils::actionForLinkURL(screen) : UnlinkedScreens::show(screen);
}

void close()
{
    ui::Customer::pressKey(Qt::Key_Escape); // For what is no screen, such as a panel.
    ui::Customer::wait(0.5);
    VLTabBarController::current()->dismiss(ui::Animated::No);
    VLUIUtils::tabBarSelectIndex(Tab::Home, VLUIUtils::Stack::PopToRoot);
    letItLoad();
    Clock::setDate(QDateTime::currentDateTime()); // The skipped time must not spoil the signatures.
}

double longestFrameOfOpening(const QString &screen)
{
    const double longest = longestFrame([&] { open(screen); });
    close();
    return longest;
}

// Without the caches, which have limits of their own: pictures (48 MB kept, 24 MB remote), Qt's fonts (half a megabyte
// for each size), and the log's lines.
qint64 kilobytesInUse()
{
    UserOperateLog::clearData();
    VLWebImageEngine::clearAllCaches();
    letItLoad();
    ui::KeptPictures::clear();
    QFont::cleanup();
    const auto heap = mallinfo2();
    return (heap.uordblks + heap.hblkhd) / 1024;
}

void openAndClose(const QString &screen, int rounds)
{
    for (int round = 0; round < rounds; ++round) {
        open(screen);
        for (int step = 0; step < LoadingSteps; ++step)
            letItLoad();
        close();
    }
}

}

int main(int argc, char **argv)
{
    std::setvbuf(stdout, nullptr, _IOLBF, 0);
    // With somebody to tell, the shop keeps no journal, which would count as growth.
    Stage stage(argc, argv, { .print = [](const QString &line) { qWarning("%s", qUtf8Printable(line)); } });
    VLUserInfo::sharedUserInfo().tokenId = stage.shop().logIn("lin", Utilities::vlUniqueIdentifier());
    stage.shop().fillCart("lin", { { 1043 }, { 1610 } });
    const QStringList screens = chosenScreens(QApplication::arguments().mid(1));

    Clock::hold();
    ui::LifeCycle::launch(make<vlDemoAppDelegate>(vlDemoAppDelegate::Opening::Skipped));
    for (int step = 0; step < LoadingSteps; ++step)
        letItLoad();
    std::printf("web_engine_start=%.1f\n", longestFrame(ui::WebPage::startEngine)); // Under the splash.
    std::printf("first_web_page=%.1f\n", longestFrameOfOpening("help://"));

    Samples openings;
    for (const QString &screen : screens) {
        const double longest = longestFrameOfOpening(screen);
        openings.add(longest);
        if (longest >= SlowMilliseconds)
            std::printf("  %s longest=%.1f\n", qUtf8Printable(screen), longest);
    }
    openings.print(
        "opening", QString("worst=%1 screens=%2").arg(openings.percentile(100), 0, 'f', 1).arg(screens.size()));

    for (const QString &screen : screens)
        openAndClose(screen, WarmUpRounds);
    qint64 inUse = kilobytesInUse();
    for (const char *name : { "screens", "screens_further" }) {
        const qint64 atStart = inUse;
        for (const QString &screen : screens) {
            openAndClose(screen, Rounds);
            const qint64 before = std::exchange(inUse, kilobytesInUse());
            if (std::abs(inUse - before) >= NotableKilobytes)
                std::printf("  %s growth_kb=%lld\n", qUtf8Printable(screen), inUse - before);
        }
        std::printf("%s growth_kb=%lld heap_kb=%lld\n", name, inUse - atStart, inUse);
    }
}
