#pragma once

#include "cms/mix/template_analyzer.h"

// Hears the links that are tapped on a channel's page.
struct MiddleWareDelegate {
    virtual ~MiddleWareDelegate() = default;

    virtual void actionJumpByUrl(const QString & /*link*/) {}
};

// A template, with the data that its values read.
struct MIXCompo {
    Value value(const char *key) const { return TemplateAnalyzer::getUseableValueInCompoDic(compoDic, key, data); }
    QString text(const char *key) const { return value(key).text(); }
    QColor color(const char *key) const { return TemplateAnalyzer::combineColorForString(text(key)); }

    Value compoDic;
    Value data;
};

// A view that a template can name. UIBuilder makes and frames it, and then has it filled, once.
class MIXElement {
public:
    virtual ~MIXElement() = default;

    virtual void fillingDataForUI(const MIXCompo &compo) = 0;
    void setTarget(Weak<MiddleWareDelegate> target) { target_ = std::move(target); }

protected:
    const Weak<MiddleWareDelegate> &target() const { return target_; }
    void actionForUrl(const QString &link) const
    {
        if (!link.isEmpty())
            target_->actionJumpByUrl(link);
    }

private:
    Weak<MiddleWareDelegate> target_;
};
