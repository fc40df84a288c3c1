/*
 * Each factory here only builds a recipe; nothing shows until its `show` is run with a host.
 * Running it puts something up and gives back the action that takes it away again. ShownCover runs
 * the recipe and keeps that action, so it has at most one cover to end at a time.
 */
#include "kit/waiting/covers.h"

#include "core/request/model.h"
#include "kit/overlays/empty_view.h"
#include "kit/overlays/loading_view.h"
#include "kit/overlays/toast.h"
#include "kit/refreshing/reload_covers.h"
#include "ui/overlays/progress_overlay.h"

static constexpr double PanelTop = 50;

static Action<> closingLoadingView(ui::View &host)
{
    return { &host, [&host] { VLLoadingView::closeFromView(host); } };
}

// The argument's type, a ground or a text, picks the overload of showFromView(). It is captured by
// value because the recipe outlives this call.
static Waiting loadingViewWith(const auto &groundOrCaption)
{
    return { [groundOrCaption](ui::View &host) {
        VLLoadingView::showFromView(host, groundOrCaption);
        return closingLoadingView(host);
    } };
}

Waiting Waiting::spinner()
{
    return loadingViewWith(VLLoadingView::Ground::Transparent);
}

Waiting Waiting::opaqueSpinner()
{
    return loadingViewWith(VLLoadingView::Ground::Opaque);
}

Waiting Waiting::caption(const QString &text)
{
    return loadingViewWith(text);
}

Waiting Waiting::progress(const QString &text)
{
    return { [text](ui::View &host) {
        return Action<>(&ui::ProgressOverlay::show(host, text), &ui::ProgressOverlay::hide);
    } };
}

Waiting Waiting::mask(const QString &text)
{
    return { [text](ui::View &) { return VLToast::showMaskToast(text); } };
}

Waiting Waiting::resting()
{
    return { [](ui::View &host) {
        // The cast is to a reference, so a host that is no control throws std::bad_cast instead of
        // being passed over.
        auto &control = dynamic_cast<ui::Control &>(host);
        control.setEnabled(false);
        return Action<>(&control, [&control] { control.setEnabled(true); });
    } };
}

FailureCover FailureCover::picture()
{
    const auto show = [](ui::View &host, const VLModel &failure, Action<> retry) {
        VLLoadingView::showFailure(host, failure.errorCode, retry);
        return closingLoadingView(host);
    };
    return { .show = show, .waitsItself = true };
}

FailureCover FailureCover::line()
{
    const auto show = [](ui::View &host, const VLModel &, Action<> retry) {
        VLLoadingView::showReloadFromView(host, retry);
        return closingLoadingView(host);
    };
    return { .show = show, .waitsItself = true };
}

FailureCover FailureCover::panel(QRectF frame)
{
    const auto show = [frame](ui::View &host, const VLModel &, Action<> retry) {
        // A host 460 high gets a panel from 50 down to its lower edge, 410 high.
        const QRectF place = frame.isNull() ? host.bounds().adjusted(0, PanelTop, 0, 0) : frame;
        return Action<>(&host.add(make<VLRefreshView>(place, retry)), &ui::View::removeFromSuperview);
    };
    return { .show = show, .waitsItself = true };
}

FailureCover FailureCover::words(Action<> leave)
{
    const auto show = [leave](ui::View &host, const VLModel &, Action<> retry) {
        VLEmptyView::showFromView(host, {}, "页面加载失败", { "返回", leave }, { "刷新", retry });
        return Action<>(&host, [&host] { VLEmptyView::closeFromView(host); });
    };
    return { show };
}

void ShownCover::show(const Waiting &waiting, ui::View &host)
{
    // The old cover must go first. A spinner and a failure picture on one host both end through
    // closeFromView(), so ending the old one afterwards would close the new one too. With an empty
    // recipe, such as none(), this is all that happens.
    end();
    if (waiting.show)
        end_ = waiting.show(host);
}

void ShownCover::show(const FailureCover &cover, ui::View &host, const VLModel &failure, Action<> retry)
{
    end();
    if (cover.show)
        end_ = cover.show(host, failure, std::move(retry));
}
