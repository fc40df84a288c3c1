#pragma once

#include "kit/refreshing/pull_control.h"

namespace ui {
class Label;
}

// The shop's pull to refresh, or at the bottom to load more: a line of text, a ring that fills, and the slogan.
class RefreshView : public PullControl {
public:
    explicit RefreshView(ListEnd position = ListEnd::Top);
    ~RefreshView() override;

    void setNormalString(const QString &text);
    void setReleaseToRefreshString(const QString &text); // Spare.
    void setLoadingString(const QString &text); // Spare.
    void setTextColor(QColor color); // Also of the rings.
    void setSloganHidden(bool hidden); // Spare.

private:
    class Ring;

    void layout() override;
    void willMoveTo(View *superview) override { placeIn(superview); }
    void superviewDidResize() override { placeIn(superview()); }
    void showState() override;
    void didPull(double pull) override;
    void placeIn(const View *host);
    void showText();

    QString normalString_ = "轻轻下拉刷新精彩...";
    QString releaseToRefreshString_ = "放手吧我要刷新啦...";
    QString loadingString_ = "玩命加载中...";
    const Ref<ui::ImageView> slogan_;
    const Ref<ui::Label> statusLabel_;
    const Ref<Ring> track_;
    const Ref<Ring> pullProgressRing_;
    const Ref<Ring> loadingRing_;
};
