#pragma once

#include "base/action.h"

#include <QRectF>
#include <QString>

struct VLModel;
namespace ui {
class View;
}

// How a Loader or an Asking shows that the customer must wait. A screen may write its own.
struct Waiting {
    static Waiting none() { return {}; }
    static Waiting spinner(); // A VLLoadingView through which the host shows.
    static Waiting opaqueSpinner();
    static Waiting caption(const QString &text); // A VLLoadingView with a dark box.
    static Waiting progress(const QString &text = {}); // A ui::ProgressOverlay.
    static Waiting mask(const QString &text = {}); // The toast that blocks the whole window.
    static Waiting resting(); // The host is a control, and is disabled.

    std::function<Action<>(ui::View &host)> show = {}; // Gives what ends it.
};

// What a Loader shows in place of content that has failed to come. A screen may write its own.
struct FailureCover {
    static FailureCover none() { return {}; }
    static FailureCover picture(); // The VLLoadingView with "刷新一下". It hides the host.
    static FailureCover line(); // The VLLoadingView with "加载失败，请点击屏幕重试".
    static FailureCover panel(QRectF frame = {}); // A VLRefreshView. Without a frame, from 50 points down.
    static FailureCover words(Action<> leave); // "页面加载失败" with "返回" and "刷新".

    std::function<Action<>(ui::View &host, const VLModel &failure, Action<> retry)> show = {}; // Gives what ends it.
    bool waitsItself = false; // After a tap it stays, with a spinner of its own. Otherwise the Waiting takes its place.
};

// Holds what either of them has given, and ends it: when it is replaced, and at the latest when it goes.
class ShownCover {
public:
    ShownCover() = default;
    ShownCover(const ShownCover &) = delete;
    ~ShownCover() { end(); }

    void show(const Waiting &waiting, ui::View &host);
    void show(const FailureCover &cover, ui::View &host, const VLModel &failure, Action<> retry);
    void end() { std::exchange(end_, {})(); }
    bool isShown() const { return bool(end_); }

private:
    Action<> end_;
};
