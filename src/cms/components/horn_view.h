#pragma once

#include "base/value.h"
#include "cms/target.h"
#include "ui/views/view.h"

// A line of news behind a horn; the next one slides in from below. Entries have "link_word" and "link_url".
// Without any it has no height.
class CMSHornView : public ui::View {
public:
    CMSHornView(QRectF frame, const Value &entries, Weak<CMSTarget> target);

private:
    void didChangeWindow() override;
    Ref<View> createButton() const;
    void showNext();

    QList<Value> hornDatas_;
    qsizetype index_ = 0;
    Ref<View> curButton_;
    const Weak<CMSTarget> target_;
    Timer timer_;
};
