/*
 * Keeps the faults ordered by a test and hands them to the requests they fit. A Fault is a handle
 * that edits one Rule, while take() picks a rule and copies its effects, and finish() later counts
 * the hit and waits. One mutex guards all rules, and one condition variable wakes the waiting
 * requests when a rule or the interruption changes.
 */
#include "sampleshop/http/script.h"

#include "sampleshop/json.h"

namespace sampleshop {

Fault Script::on(const QString &target)
{
    const std::scoped_lock lock(mutex_);
    // A std::list leaves its elements in place as it grows, so the Fault may keep a reference to
    // the rule.
    return { *this, rules_.emplace_back(Rule { .target = target }) };
}

void Script::clear()
{
    const std::scoped_lock lock(mutex_);
    // The rules are disabled but not erased, because Faults and the effects of running requests
    // still point into them.
    for (Rule &rule : rules_) {
        rule.turns = 0;
        rule.held = false;
    }
    changed_.notify_all();
}

Script::Rule *Script::ruleFor(const Request &request)
{
    const auto holds = [&](const Field &condition) { return request.value(condition.name) == condition.value; };
    for (Rule &rule : rules_) {
        // A rule without effects is passed over. Turns are a total: after two uses, times(3)
        // leaves one more.
        if (rule.effects && rule.used < rule.turns && request.isFor(rule.target)
            && std::ranges::all_of(rule.conditions, holds))
            return &rule;
    }
    return nullptr;
}

Script::Effects Script::take(const Request &request)
{
    const std::scoped_lock lock(mutex_);
    Rule *rule = ruleFor(request);
    if (!rule)
        return {};
    ++rule->used;
    // A copy, so later changes of the order don't touch a request that has already taken it. The
    // pointers to the hits and the hold still lead to the shared rule.
    Effects effects = *rule->effects;
    effects.hits = &rule->hits;
    return effects;
}

void Script::finish(const Effects &effects)
{
    std::unique_lock lock(mutex_);
    // Counted before any waiting, so a test can see the hit while the reply is still held.
    if (effects.hits)
        ++*effects.hits;
    if (effects.held) {
        waiting_.append(effects.held);
        // Waiting gives up the mutex, so other requests and release() can go on. The condition is
        // checked again at each wake-up, since any change of any rule wakes everybody.
        changed_.wait(lock, [&] { return interrupted_ || !*effects.held; });
        // Several requests may wait on the same flag, and each takes out one entry.
        waiting_.removeOne(effects.held);
    }
    // A delay starts after the hold has ended, and an interruption cuts it short.
    if (effects.delay > 0)
        changed_.wait_for(lock, std::chrono::milliseconds(effects.delay), [&] { return interrupted_; });
}

int Script::countHeld()
{
    const std::scoped_lock lock(mutex_);
    // A released request stays in the list until its thread wakes, so the flag is what counts.
    return int(std::ranges::count_if(waiting_, [](const bool *held) { return *held; }));
}

void Script::setInterrupted(bool interrupted)
{
    const std::scoped_lock lock(mutex_);
    interrupted_ = interrupted;
    changed_.notify_all();
}

Fault::Fault(Script &script, Script::Rule &rule)
    : script_(&script)
    , rule_(&rule)
{
}

Fault Fault::alter(const std::function<void(Script::Rule &)> &alteration)
{
    // Each link of a chain locks by itself. A request can therefore take the rule between two
    // links, as soon as the first effect is in.
    const std::scoped_lock lock(script_->mutex_);
    alteration(*rule_);
    script_->changed_.notify_all();
    return *this;
}

Fault Fault::add(const std::function<void(Script::Effects &)> &effect)
{
    // The first effect creates the set, and this is what makes the rule eligible in ruleFor().
    return alter(
        [&](Script::Rule &rule) { effect(rule.effects ? *rule.effects : rule.effects.emplace(Script::Effects {})); });
}

Fault Fault::instead(const Reply &reply)
{
    // A later replacement supersedes an earlier one, whereas changes add up.
    return add([&](Script::Effects &effects) { effects.instead = reply; });
}

Fault Fault::change(const std::function<void(Reply &)> &change)
{
    return add([&](Script::Effects &effects) { effects.changes.append(change); });
}

Fault Fault::where(const QString &parameter, const QString &value)
{
    return alter([&](Script::Rule &rule) { rule.conditions.append({ parameter, value }); });
}

Fault Fault::error(int code, const QString &message)
{
    return instead(Reply::error(code, message));
}

Fault Fault::body(const QByteArray &bytes, const QString &type)
{
    return instead(Reply::file(bytes, type));
}

Fault Fault::status(int status)
{
    return instead(Reply::failure(status));
}

Fault Fault::drop()
{
    Reply reply = Reply::ok();
    // Zero bytes of the body, but the head still goes out, unlike with hangUp().
    reply.cutAfter = 0;
    return instead(reply);
}

Fault Fault::set(const QString &place, const QByteArray &json)
{
    // The text is parsed anew for each reply. A last member that doesn't exist yet is created.
    return edit([=](Json &reply) { reply[Json::json_pointer(place.toStdString())] = parseJson(json); });
}

Fault Fault::remove(const QString &place)
{
    return edit([=](Json &reply) {
        const Json::json_pointer pointer(place.toStdString());
        Json &parent = reply.at(pointer.parent_pointer());
        // Arrays erase by index and objects by key: "/list/0" drops the first element of "list". A
        // parent that doesn't exist makes at() throw.
        if (parent.is_array())
            parent.erase(std::stoul(pointer.back()));
        else
            parent.erase(pointer.back());
    });
}

Fault Fault::edit(std::function<void(Json &)> edit)
{
    return change([edit](Reply &reply) {
        // The body must be JSON at this point, so this doesn't suit replies that carry a file.
        Json json = parseJson(reply.body);
        edit(json);
        reply.body = bytesOf(json);
    });
}

Fault Fault::cut(qsizetype size)
{
    return change([size](Reply &reply) { reply.cutAfter = size; });
}

Fault Fault::hangUp()
{
    return change([](Reply &reply) { reply.hangsUp = true; });
}

Fault Fault::ignoreRange()
{
    return change([](Reply &reply) { reply.servesRanges = false; });
}

Fault Fault::hold()
{
    return add([this](Script::Effects &effects) {
        // The flag is raised in the same locked step that publishes its address, so no request can
        // find the hold already open.
        rule_->held = true;
        effects.held = &rule_->held;
    });
}

Fault Fault::delay(int milliseconds)
{
    return add([=](Script::Effects &effects) { effects.delay = milliseconds; });
}

void Fault::release()
{
    // Wakes all requests held by this rule. Those that take a turn later pass as well, until
    // hold() is called again.
    alter([](Script::Rule &rule) { rule.held = false; });
}

Fault Fault::times(int count)
{
    return alter([=](Script::Rule &rule) { rule.turns = count; });
}

Fault Fault::always()
{
    return times(std::numeric_limits<int>::max());
}

int Fault::hits() const
{
    const std::scoped_lock lock(script_->mutex_);
    return rule_->hits;
}

}
