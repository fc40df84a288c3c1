#pragma once

#include "base/value.h"
#include "cms/target.h"
#include "core/session/server_clock.h"
#include "ui/views/view.h"

class CMSBaseView;
class CMSScrollView;

struct CMSBaseViewDelegate {
    virtual ~CMSBaseViewDelegate() = default;

    virtual void cmsBaseViewDidBuild(CMSBaseView &) {} // All components are new, and in their places.
    virtual void cmsBaseViewDidSelect(CMSBaseView &, const QString & /*linkURL*/) {}
    virtual void cmsBaseViewDidGotRederectURL(CMSBaseView &, const QString & /*url*/) {}
    virtual void cmsBaseViewDidFinishWebLoad(CMSBaseView &, ui::WebPage &) {}
};

// The canvas of a page that the server composes: it builds the components of a template from the page's data when it
// is first shown, and passes on what they report.
class CMSBaseView : public ui::View, public CMSTarget {
public:
    explicit CMSBaseView(QRectF frame = {}, const Value &templete = {}, const Value &data = {});

    void setDelegate(Weak<CMSBaseViewDelegate> delegate) { delegate_ = std::move(delegate); }
    void refreshBaseView(const Value &templete, const Value &data); // Builds anew; the page stays scrolled as it is.
    void refreshSeverTimestamp(double seconds); // What is no time is ignored.
    void doneLoading(); // Ends a pull to refresh, and stops activity buttons.

    // Of the last building.
    Ref<CMSScrollView> scroller() const; // The first. Null if there is none.
    bool isBlank() const { return isBlank_; }

private:
    void display() override;

    void callTargetTrigger(const QString &link) override;
    void callTargetRederect(const QString &url) override;
    void callTargetWebFinishLoad(ui::WebPage &page) override;
    QDateTime serverTime() const override { return serverClock_.time(); }

    Value templete_;
    Value templeteData_;
    Weak<CMSBaseViewDelegate> delegate_;
    ServerClock serverClock_;
    bool isBlank_ = true;
};
