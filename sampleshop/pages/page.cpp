#include "sampleshop/pages/page.h"

#include "sampleshop/data_files.h"

#include <QRegularExpression>

namespace sampleshop {

Html::Html(const QString &text)
    : markup_(text.toHtmlEscaped().replace('\'', "&#39;"))
{
}

Html Html::raw(const QString &markup)
{
    Html html;
    html.markup_ = markup;
    return html;
}

Html Html::from(const QString &name, const QMap<QString, Html> &values)
{
    static const QRegularExpression gap(R"(\{\{(\w+)\}\})");
    const QString source = QString::fromUtf8(dataFile("pages/" + name + ".html"));
    Html html;
    qsizetype copied = 0;
    for (const auto &match : gap.globalMatch(source)) {
        if (!values.contains(match.captured(1)))
            qFatal("The page %s lacks a value for %s", qPrintable(name), qPrintable(match.captured()));
        html.markup_ += source.sliced(copied, match.capturedStart() - copied) + values[match.captured(1)].markup_;
        copied = match.capturedEnd();
    }
    return html += raw(source.sliced(copied));
}

Html &Html::operator+=(const Html &more)
{
    markup_ += more.markup_;
    return *this;
}

Html livePart(const Html &body, const QString &caller)
{
    return Html::from("live", { { "body", body }, { "caller", caller } });
}

Reply pageReply(const Page &page)
{
    const Html header = page.backLink.isEmpty()
        ? Html()
        : Html::from("header", { { "title", page.title }, { "back", page.backLink } });
    const Html whole = Html::from("frame",
        { { "title", page.title }, { "style", Html::raw(dataFile("pages/style.css")) }, { "header", header },
            { "script", Html::raw(dataFile("pages/common.js")) }, { "body", page.body } });
    Reply reply = Reply::file(whole.markup().toUtf8(), "text/html; charset=utf-8");
    reply.headers["Cache-Control"] = "no-store";
    return reply;
}

}
