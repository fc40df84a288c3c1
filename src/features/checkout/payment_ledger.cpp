/*
 * Keeps three lists in the user defaults: payments given to an app, wallet answers still to be
 * judged, and digests of past verdicts. add() records a hand-off before its app opens, and
 * keepAnswer() ties the wallet's answer to the latest hand-off of the same trade. The shop's
 * replies then reach noteVerdict() or noteRefusal(), and settle() drops hand-offs whose orders are
 * paid. New entries go to the end of each list, and the searches rely on that order.
 */
#include "features/checkout/payment_ledger.h"

#include "base/user_defaults.h"
#include "core/request/identity.h"
#include "core/session/user_info.h"
#include "shell/current_customer.h"

#include <QUuid>

// User defaults, a list each. No trade number is a key, so one from outside finds no other setting.
static constexpr auto HandOffsKey = "payment hand-offs";
static constexpr auto AnswersKey = "unjudged wallet answers";
static constexpr auto VerdictsKey = "judged wallet answers"; // Digests, the newest last.

static constexpr qsizetype MostVerdicts = 50;

static QList<Value> storedList(const char *key)
{
    return UserDefaults::value(key).elements();
}

static void storeList(const char *key, const QList<Value> &entries, const Action<> &onDisk = {})
{
    UserDefaults::set(key, Value::list(entries));
    // The action runs after the flush. add() passes the opening of the app here, so the hand-off
    // is on disk before the customer leaves the client.
    onWorkerThread(UserDefaults::flush, [onDisk] { onDisk(); });
}

static HandOff handOffFrom(const Value &entry)
{
    return { HandOff::App(entry["app"].integer()), entry["trade"].text(), entry["orderParams"].text(),
        entry["id"].text(), entry["customer"].text(), entry["time"].integer() };
}

static std::optional<HandOff> latestThat(const std::function<bool(const HandOff &)> &fits)
{
    std::optional<HandOff> latest;
    for (const Value &entry : storedList(HandOffsKey)) {
        // No early end: entries stand in order of time, so the last that fits is the newest.
        if (const HandOff handOff = handOffFrom(entry); fits(handOff))
            latest = handOff;
    }
    return latest;
}

static void forgetThose(const std::function<bool(const HandOff &)> &fits)
{
    QList<Value> entries = storedList(HandOffsKey);
    if (entries.removeIf([&](const Value &entry) { return fits(handOffFrom(entry)); }) > 0)
        storeList(HandOffsKey, entries);
}

// A "yes" is final. A "no" holds for one hand-off: after the next, the wallet may well say the same again.
static Value verdictDigest(const WalletAnswer &answer, bool isPaid)
{
    // For hand-off h1 a "no" digests "h1", a line break and the text; a "yes" leaves out the id.
    // Under h2 the same text may thus be asked about again after a "no", but not after a "yes".
    return Utilities::md5((isPaid ? QString() : answer.handOff) + '\n' + answer.checkText);
}

static void storeVerdict(const WalletAnswer &answer, bool isPaid)
{
    const QList<Value> verdicts = storedList(VerdictsKey) << verdictDigest(answer, isPaid);
    // last() must not be asked for more than there is, hence the minimum. At 51 digests the oldest
    // goes.
    storeList(VerdictsKey, verdicts.last(std::min(verdicts.size(), MostVerdicts)));
}

bool HandOff::isOfAnotherCustomer() const
{
    const VLUserInfo &session = VLUserInfo::sharedUserInfo();
    const bool isHis = session.isUserLogin() ? session.custId == customer : CurrentCustomer::shared().mayBe(customer);
    // A hand-off whose customer id is 0 was made without a login and counts as nobody else's.
    return integerOf(customer) != 0 && !isHis;
}

namespace PaymentLedger {

void add(const HandOff &handOff, const Action<> &onDisk)
{
    // handOffFrom() reads these same keys, so both must change together.
    const Value entry = Value::dictionary({ { "app", int(handOff.app) }, { "trade", handOff.trade },
        { "orderParams", handOff.orderParams }, { "id", QUuid::createUuid().toString(QUuid::Id128) },
        { "customer", VLUserInfo::sharedUserInfo().custId }, { "time", Client::timestamp() } });
    storeList(HandOffsKey, storedList(HandOffsKey) << entry, onDisk);
}

std::optional<HandOff> latestHandOff(HandOff::App app, const QString &trade)
{
    return latestThat([&](const HandOff &each) { return each.app == app && each.trade == trade; });
}

std::optional<HandOff> handOffOf(const WalletAnswer &answer)
{
    return latestThat([&](const HandOff &each) { return each.id == answer.handOff; });
}

void forget(HandOff::App app)
{
    forgetThose([&](const HandOff &each) { return each.app == app; });
}

void settle(const Bill &paid)
{
    // A hand-off for A and B stays when only A is paid, and goes when A, B and C are.
    forgetThose([&](const HandOff &each) { return each.bill().without(paid).orders.isEmpty(); });
}

WalletAnswer keepAnswer(const QString &trade, const QString &checkText)
{
    // A repeated answer keeps the hand-off it got at first, even if a newer one has been added
    // since.
    for (const WalletAnswer &kept : answers()) {
        if (kept.checkText == checkText)
            return kept;
    }

    WalletAnswer answer { checkText };
    if (const auto handOff = latestHandOff(HandOff::App::Wallet, trade)) {
        // Without a trade number it is only likely that these are its orders, so the shop isn't told so.
        const WalletAnswer awaited { checkText, trade.isEmpty() ? QString() : handOff->orderParams, handOff->id };
        // If this text has already had its "yes", or a "no" under this hand-off, it is kept
        // without a hand-off. The shop still hears of it, but the customer isn't told of the
        // outcome.
        const QList<Value> verdicts = storedList(VerdictsKey);
        if (!verdicts.contains(verdictDigest(awaited, true)) && !verdicts.contains(verdictDigest(awaited, false)))
            answer = awaited;
    }
    const Value entry = Value::dictionary(
        { { "checkText", answer.checkText }, { "orderParams", answer.orderParams }, { "handOff", answer.handOff } });
    storeList(AnswersKey, storedList(AnswersKey) << entry);
    return answer;
}

QList<WalletAnswer> answers()
{
    QList<WalletAnswer> all;
    for (const Value &entry : storedList(AnswersKey))
        all.append({ entry["checkText"].text(), entry["orderParams"].text(), entry["handOff"].text() });
    return all;
}

void noteVerdict(const WalletAnswer &answer, bool isPaid)
{
    // Without an id the digest of a "no" would equal that of a "yes" and bar the text from every
    // later hand-off.
    if (!answer.handOff.isEmpty())
        storeVerdict(answer, isPaid);
    QList<Value> entries = storedList(AnswersKey);
    entries.removeIf([&](const Value &entry) { return entry["checkText"].text() == answer.checkText; });
    storeList(AnswersKey, entries);
}

void noteRefusal(const WalletAnswer &answer)
{
    // The first refusal only leaves a digest, and the answer stays in the list to be checked
    // again. The second finds that digest and ends the answer.
    if (storedList(VerdictsKey).contains(verdictDigest(answer, false)))
        noteVerdict(answer, false);
    else
        storeVerdict(answer, false);
}

}
