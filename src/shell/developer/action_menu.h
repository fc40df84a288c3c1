#pragma once

#include "base/value.h"
#include "kit/overlays/overlay.h"
#include "shell/developer/menu_panels.h"
#include "shell/developer/request_inspectors.h"
#include "ui/touch/gesture.h"

// A notice with a made-up push under "msg_dic".
inline constexpr auto actionMenuPushNotice = "action_menu_push_test_msg_dic";

// For developers and testers, over a screen: the server to talk to, a made-up push, the version to claim, and, after a
// drag to the left, the last requests. A tap beside its parts closes it.
class ActionMenu : public Overlay, public ui::Finger::WheelTarget {
public:
    static ActionMenu &sharedMenu() { return singleInstance<ActionMenu>(); }
    static void addRequestURL(const QString &url); // On any thread. The list has only what it is given here.
    static void handleGesture(double pinchScale); // At 0.8 or less it opens over the tabs. No pinch is wired to it.

    ActionMenu();

    // Both are ignored while it opens or closes.
    void callActionMenuOnCtrlor(ui::ViewController &screen);
    void closeActionMenu();

    void showNotice(const QString &text, Action<> completion = {}) { noticeBar_->show(text, std::move(completion)); }

private:
    void addVersionBar();
    void placeBars(bool shown);

    void listActions();
    void chooseCurrentAction();
    void showCustApiView(bool shown);
    void didTrySaving(bool isSaved);
    void showInterView(bool shown);
    void push(const QString &link);

    void didPan(ui::PanGesture &pan);
    void refreshUrlLists();
    void showUrlsTable(bool shown);
    void offerInspectors(const QString &url);
    void inspect(const Ref<ui::ViewController> &inspector);

    void didTap(QPointF) override { closeActionMenu(); }
    bool takesWheel(QPointF) const override { return true; }
    void wheelDidTurn(QPointF, QPointF, ui::Finger::Wheel) override {}
    bool pinch(QPointF, double factor) override;

    const Ref<View> dimView_ = make<View>(bounds());
    const Ref<AMTableView> actionTable_ = make<AMTableView>();
    const Ref<MenuVersionChoice> versionChoice_ = make<MenuVersionChoice>();
    const Ref<View> versionBar_ = make<View>(QRectF(0, 0, width(), 30));
    const Ref<MenuPushBar> pushBar_;
    const Ref<AMTableView> urlsTable_ = make<AMTableView>();
    const Ref<MenuServerPanel> serverPanel_;
    const Ref<MenuNoticeBar> noticeBar_ = make<MenuNoticeBar>(size());

    Weak<ui::ViewController> baseCtrlor_;
    QStringList requestURLs_; // The newest first.
    double listDragStart_ = 0;
    double pinchScale_ = 1;
    Timer pinchEnd_;
    bool isAnimating_ = false;
    bool isListShowing_ = false;
};
