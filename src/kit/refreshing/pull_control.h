#pragma once

#include "kit/refreshing/list_ends.h"
#include "ui/controls/control.h"

// What the shop's pull-to-refresh strips share. Added to a scroll view, one says Changed when the content is pulled
// far enough past its end and let go, and holds it open until endRefreshing(). One that nobody hears never loads.
class PullControl : public ui::Control {
public:
    enum class RefreshState { Normal, ReleaseToRefresh, Loading };

    ListEnd refreshPosition() const { return position_; }
    RefreshState refreshState() const { return state_; }
    bool isLoading() const { return state_ == RefreshState::Loading; }
    void beginRefreshing(); // Says Changed, too.
    void endRefreshing();

protected:
    struct Rules {
        double armingPull;
        double leastPull; // What must be left of it when the content starts back.
        double heldOpen;
        double closingSeconds;
    };

    PullControl(ListEnd position, const Rules &rules);

    virtual void showState() = 0;
    virtual void didPull(double /*pull*/) {} // At each scroll step. Negative inside the content.

    ui::ScrollView *scrollView() const;
    void holdOpen(double points);

private:
    void superviewDidScroll() override;
    double pull() const;
    void enter(RefreshState state);

    const ListEnd position_;
    const Rules rules_;
    RefreshState state_ = RefreshState::Normal;
};
