/*
 * Turns what the customer does into lines of bracketed fields and uploads them. pageShow() and
 * addLogWithSource() look up a screen's row and pass it to addUserOperate(), which moves to the
 * main thread, posts a notice for the events that analytics counts, masks secrets and appends the
 * line. upload() sends what the file holds at that moment and removes it after a reply without an
 * error. Screens that don't describe themselves are found only after setPageTable().
 */
#include "core/logs/user_operate_log.h"

#include "base/clock.h"
#include "base/debug.h"
#include "base/files.h"
#include "base/notices.h"
#include "base/text.h"
#include "core/logs/log_file.h"
#include "core/logs/user_log_service.h"
#include "core/request/identity.h"
#include "core/session/user_info.h"
#include "core/support/file_manager.h"
#include "core/support/links.h"
#include "device/profile.h"

#include <QRegularExpression>

namespace UserOperateLog {

namespace {

constexpr struct {
    LogEvent event;
    const char *name;
    const char *label;
} AnalyticsEvents[] = {
    { LogEvent::HomeBulletin, "Indexbroadcast", "首页公告" },
    { LogEvent::Search, "Searchclick", "搜索" },
    { LogEvent::Seckill, "Seckillclick", "掌上绝杀" },
    { LogEvent::SeckillProduct, "Seckillitemclick", "掌上绝杀商品" },
    { LogEvent::Barcode, "Barcodeclick", "条形码" },
    { LogEvent::TypeBarcode, "Inputbarcode", "输入条形码" },
    { LogEvent::CancelScanning, "Canclescanning", "取消扫描" },
    { LogEvent::MyWishes, "Mycollection", "我的收藏" },
    { LogEvent::TrackParcel, "Trackingbill", "查看物流" },
    { LogEvent::ChangeSorting, "Shiftscanofdepartments", "分类中的切换排序" },
    { LogEvent::ProductInList, "Itemclick", "列表中点击商品" },
    { LogEvent::LargePicture, "Imageclick", "查看大图" },
    { LogEvent::Reviews, "Customerreviewsclick", "加入收藏夹" },
    { LogEvent::AddToCart, "Addtocart", "加入购物车" },
    { LogEvent::AddToWishes, "Addtocollection", "加入收藏夹" },
};

// Gives the service an Object to which the upload's callback can be bound.
struct Uploader : Object {
    VLUserLogService service;
};

// Beyond this, the log file keeps at most the newest 524,288 bytes, beginning at a whole line.
constexpr qsizetype MostBytes = 1 << 20; // Some 6,000 actions.

// With its head, the file is the form that is uploaded.
LogFile &logFile()
{
    static auto *const file
        = new LogFile(VLFileManager::getPathForFileName("log.data"), { .head = "log_data=", .mostBytes = MostBytes });
    return *file;
}

void reportToAnalytics(LogEvent event)
{
    for (const auto &counted : AnalyticsEvents) {
        if (counted.event == event)
            notify(analyticsNotice, Value::dictionary({ { "event", counted.name }, { "label", counted.label } }));
    }
}

QString oneDecimal(double number)
{
    return QString::number(number, 'f', 1);
}

QString systemField()
{
    const device::Profile &device = device::profile();
    // Points times scale: 390 by 844 at scale 3 is logged as "1170.0,2532.0".
    const QSizeF pixels = device.screen * device.scale;
    return QStringList { oneDecimal(device.systemVersion), device.model, oneDecimal(pixels.width()),
        oneDecimal(pixels.height()) }
        .join(',');
}

LogPageEntry (*rowInPageTable)(const Object &) = nullptr;

LogPageEntry entryOf(const Object *screen)
{
    // A screen that describes itself goes before the table. The cast of a null screen gives null,
    // so null falls through to the default row.
    if (const auto *source = dynamic_cast<const UserOperateLogPageSource *>(screen))
        return source->logPageEntry();
    return screen && rowInPageTable ? rowInPageTable(*screen) : LogPageEntry();
}

QString getTypeFromCMSMap(const QString &schemePrefix)
{
    static const Value map = Value::fromJson(Files::read(Files::resource("cms_map.json")));
    return map[schemePrefix.toUtf8()]["log_type"].text();
}

// Links are logged whole, and anybody may have written them.
QString withoutSecrets(QString text)
{
    // The name stays and the value goes: "token=abc&id=5" becomes "token=*&id=5". The second form
    // of the equals sign catches links that are escaped inside another one.
    static const QRegularExpression secret(R"((token|token_id|password|pwd|psd|auth_code|vcode)(=|%3D)[^&#;\]]+)",
        QRegularExpression::CaseInsensitiveOption);
    // The session's own token is masked wherever it stands, even under a name that the pattern
    // doesn't know. An empty one must be skipped, since replacing an empty text would put a "*"
    // between all characters.
    if (const QString &token = VLUserInfo::sharedUserInfo().tokenId; !token.isEmpty())
        text.replace(token, "*");
    // A line break would split the record, and the log file takes each one for the end of a line.
    return text.replace(secret, "\\1\\2*").replace('\n', ' ');
}

QString firstValueOf(const QString &parameters)
{
    // "id=42&x=1" gives "42", and "home" gives "home". A leading tid gives nothing, as the caller
    // logs it separately, and so does a piece with two equals signs.
    const QString first = parameters.section('&', 0, 0);
    const QStringList pieces = first.split('=');
    return first.startsWith("tid=") || pieces.size() > 2 ? QString() : pieces.last();
}

}

void addUserOperate(LogPage page, LogEvent event, const Details &details)
{
    // The time is read after this hop, so a record from another thread carries the moment when the
    // main thread got to it.
    if (!isMainThread()) // The session lives there.
        return onMainThread([page, event, details] { addUserOperate(page, event, details); });

    reportToAnalytics(event);
    const QString pageText = QString::number(int(page));
    // Blank is -1, which would otherwise appear in the line as a number.
    const QString eventText = event == LogEvent::Blank ? QString() : QString::number(int(event));
    debugLine(QString("埋点信息：[%1][%2]").arg(pageText, eventText));
    // The fields carry no names, so their order is the format. An empty one still gets its
    // brackets and keeps the later ones in place.
    const QStringList fields { dateText(Clock::date(), "yyyy-MM-dd hh:mm:ss"), Utilities::vlUniqueIdentifier(),
        VLUserInfo::sharedUserInfo().custId, pageText, eventText, "iphone", Client::version(), systemField(),
        withoutSecrets(details.special), oneDecimal(details.duration), Client::channel(),
        withoutSecrets(details.addition), withoutSecrets(details.others) };
    // This log sets no limit of characters, so append() doesn't refuse the line; old lines make
    // room instead.
    logFile().append('[' + fields.join("][") + ']');
}

QByteArray getUserLogData()
{
    return logFile().contents();
}

void clearData()
{
    logFile().clear();
}

void upload()
{
    Uploader &uploader = singleInstance<Uploader>();
    const QByteArray sent = getUserLogData();
    if (sent.isEmpty() || uploader.service.isBusy())
        return;
    const auto didUpload = [sent](const VLModel &reply) {
        if (!reply.hasError)
            logFile().removeSent(sent);
    };
    uploader.service.postData(sent, { &uploader, didUpload });
}

void setPageTable(LogPageEntry (*rowOf)(const Object &))
{
    rowInPageTable = rowOf;
}

void pageShow(const Object *screen)
{
    const LogPageEntry entry = entryOf(screen);
    // A screen without a row is logged too, as page 0 with event 0, whereas
    // getLogPageDataFromClass() turns that page into Unlisted.
    addUserOperate(entry.pageID, entry.show);
}

void addLogWithSource(LogPage page, LogEvent event, const QString &other, const Object *sourceScreen)
{
    // The "#" also ends a masked value in withoutSecrets(), so the source stays readable behind a
    // secret.
    addUserOperate(page, event, { .others = other + "#source=" + entryOf(sourceScreen).name });
}

LogPageData getLogPageDataFromClass(const Object *screen)
{
    if (const auto *source = dynamic_cast<const UserOperateLogPageSource *>(screen))
        return source->logPageData();
    const LogPage page = entryOf(screen).pageID;
    return { page == LogPage::None ? LogPage::Unlisted : page };
}

QString assumbleMsgUserLogOthers(const QString &link)
{
    const qsizetype schemeEnd = link.indexOf("://");
    if (schemeEnd < 0)
        return "";
    const QString tid = VLFunction::getProperty("tid", link);
    // The three characters of "://" belong to the key in the map.
    const QString type = getTypeFromCMSMap(link.left(schemeEnd + 3));
    if (type.isEmpty())
        return "path=m," + tid;
    // With tid 7, type "p" and a link that begins with "id=42" after its scheme, this gives
    // "path=m,7-p,42". All three are filled in at once, so a "%2" inside the tid isn't taken for a
    // place.
    return QString("path=m,%1-%2,%3").arg(tid, type, firstValueOf(link.mid(schemeEnd + 3)));
}

}
