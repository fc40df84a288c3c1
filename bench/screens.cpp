// Opens and closes each screen a hundred times, and says how much more memory is in use afterwards.

#include "stage.h"

#include "app/app_delegate.h"
#include "app/unlinked_screens.h"
#include "base/clock.h"
#include "base/threads.h"
#include "core/logs/user_operate_log.h"
#include "core/request/identity.h"
#include "core/session/user_info.h"
#include "sampleshop/state/account/customer.h"
#include "shell/links/router.h"
#include "shell/tab_bar_controller.h"
#include "support/customer.h"

#include <QApplication>
#include <QThread>

#include <malloc.h>

namespace {

// A line for each screen: the link that opens it for the customer "lin", or its unlinked name.
constexpr const char *Links[] = {
    "login://",
    "about://",
    "myorder://",
    "order://id=7921309",
    "express://",
    "paycenter://1,1.00",
    "setting://",
    "feedback://",
    "msgcenter://",
    "bagcs://",
    "fb://id=6001&tid=3",
    "coupon://",
    "vlmoney://",
    "active_money://",
    "balance://",
    "cpoints://",
    "recharge://",
    "mybenefits://",
    "mytask://",
    "local_coupon://apply_id=501",
    "address://",
    "securitycenter://",
    "wishlist://",
    "history://",
    "review://",
    "shop://id=2001&show_type_sp=1",
    "shop_category://id=2001",
    "shop_desc://id=2001",
    "cms://page_id=3011",
    "cms://page_id=3031",
    "cms://page_id=3039",
    "reco://",
    "kill://page_id=3041",
    "seckill://page_id=3018",
    "flash_price://",
    "chic://",
    "go://",
    "tone://",
    "guan://page_id=3020",
    "bang://",
    "bang://action=list_5s",
    "local_barcodesearch://barcode=9787999014010",
    "shake://",
    "iwant://",
    "lottery://actionid=2",
    "ticket://page_id=3601|5",
    "category://cid=1100",
    "search://key=南枝",
    "product://pid=1401",
    "settlement",
    "older-settlement",
    "older-order-chooser",
    "older-parcels",
};

constexpr int WarmUpRounds = 10; // Caches fill.
constexpr int Rounds = 100;
constexpr int LoadingSteps = 3; // The reply, the pictures that it names, and their fading in.

void letItLoad()
{
    for (int quiet = 0; quiet < 3; quiet = net::isBusy() || Threads::isBusy() ? 0 : quiet + 1) {
        QCoreApplication::processEvents();
        QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
        QThread::usleep(200);
    }
    ui::Customer::wait(0.5);
}

void openAndClose(const char *link, int rounds)
{
    for (int round = 0; round < rounds; ++round) {
        QByteArray(link).contains("://") ? VLUIUtils::actionForLinkURL(link) : UnlinkedScreens::show(link);
        for (int step = 0; step < LoadingSteps; ++step)
            letItLoad();
        VLTabBarController::current()->dismiss(ui::Animated::No);
        VLUIUtils::tabBarSelectIndex(Tab::Home, VLUIUtils::Stack::PopToRoot);
        letItLoad();
        Clock::setDate(QDateTime::currentDateTime()); // The skipped time must not spoil the signatures.
    }
}

qint64 kilobytesInUse()
{
    UserOperateLog::clearData(); // Its lines wait for their upload; they are no leak.
    const auto heap = mallinfo2();
    return (heap.uordblks + heap.hblkhd) / 1024;
}

}

int main(int argc, char **argv)
{
    // With somebody to tell, the shop keeps no journal, which would count as growth.
    Stage stage(argc, argv, { .print = [](const QString &line) { qWarning("%s", qUtf8Printable(line)); } });
    VLUserInfo::sharedUserInfo().tokenId = stage.shop().logIn("lin", Utilities::vlUniqueIdentifier());
    stage.shop().fillCart("lin", { { 1043 }, { 1610 } });

    ui::LifeCycle::launch(make<vlDemoAppDelegate>(vlDemoAppDelegate::Opening::Skipped));
    letItLoad();
    for (const char *link : Links)
        openAndClose(link, WarmUpRounds);

    qint64 total = 0;
    for (const char *link : Links) {
        openAndClose(link, WarmUpRounds); // The other screens have pushed its pictures out of the caches.
        const qint64 before = kilobytesInUse();
        openAndClose(link, Rounds);
        const qint64 growth = kilobytesInUse() - before;
        std::printf("  %s growth_kb=%lld\n", link, growth);
        total += growth;
    }
    std::printf("screens growth_kb=%lld\n", total);
}
