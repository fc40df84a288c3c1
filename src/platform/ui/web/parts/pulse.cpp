#include "ui/web/parts/pulse.h"

#include "ui/web/parts/engine_page.h"

namespace ui::web {

constexpr double SettlingSeconds = 0.3; // A tap reaches the page's scripts some time after the touch.
constexpr int Questions = 2; // Since one may get lost with the document that it was put to.
constexpr double PatienceSeconds = 2.5; // With each.
constexpr int LeastMilliseconds = int(Questions * PatienceSeconds * 1000); // Of the engine's own time, if ours jumps.

Pulse::Pulse(Object &owner, EnginePage &engine, Action<bool> didChange)
    : owner_(owner)
    , engine_(engine)
    , didChange_(std::move(didChange))
{
}

void Pulse::check()
{
    if (timer_.isActive())
        checksAgain_ = true;
    else if (!isSilent_)
        timer_.once(SettlingSeconds, { &owner_, [this] {
                                          sinceFirstQuestion_.start();
                                          ask(Questions);
                                      } });
}

void Pulse::ask(int timesLeft)
{
    engine_.evaluate("0", QWebEngineScript::ApplicationWorld, { &owner_, [this] { didAnswer(); } });
    timer_.once(PatienceSeconds,
        { &owner_, [this, timesLeft] {
             if (timesLeft > 1 || engine_.isConfirming() || !sinceFirstQuestion_.hasExpired(LeastMilliseconds))
                 return ask(1);
             isSilent_ = true;
             didChange_(true);
         } });
}

void Pulse::didAnswer()
{
    forget();
    if (std::exchange(checksAgain_, false) || engine_.isLoading()) // Its scripts may still be coming.
        check();
}

void Pulse::forget()
{
    timer_.stop();
    if (std::exchange(isSilent_, false))
        didChange_(false);
}

}
