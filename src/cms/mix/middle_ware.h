#pragma once

#include "cms/mix/element.h"
#include "ui/scrolling/scroll_view.h"

// Builds the blocks of a channel's page, one for each item whose type has a template, and passes on their links.
class MiddleWare : public Object, public MiddleWareDelegate {
public:
    explicit MiddleWare(Weak<MiddleWareDelegate> delegate);

    void createTemplate(ui::ScrollView &view, const Value &pageData); // Stacks them, and sets the content size.
    void actionJumpByUrl(const QString &link) override { delegate_->actionJumpByUrl(link); }

    static Value getAllMixComponents(); // The library: templates by type.
    static QList<Value> getCurrentCompo_forData(const Value &pageData, const Value &library = getAllMixComponents());

private:
    const Weak<MiddleWareDelegate> delegate_;
};

// Such blocks for a host that doesn't care about their links: it opens them itself. Keep it as long as they show.
class MIXTools : public Object, public MiddleWareDelegate {
public:
    void createTemplate(ui::ScrollView &view, const Value &pageData);
    void actionJumpByUrl(const QString &link) override;

private:
    Ref<MiddleWare> miware_;
};
