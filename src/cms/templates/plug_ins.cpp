/*
 * Keeps the rules in a table from name to function, which call() searches. Each rule takes one
 * value from the page's data and answers with a part of it, a fixed text, the value itself or an
 * absent one.
 */
#include "cms/templates/plug_ins.h"

#include "core/support/data.h"

static bool isValidText(const Value &value)
{
    // Anything but text counts as not valid, whatever it holds.
    return value.isText() && VLFunction::checkStringValid(value.text());
}

// The server says "-1" for a setting that was left open.
static bool isSet(const Value &value)
{
    return isValidText(value) && value.text() != "-1";
}

static Value getPriceValueInCompo166(const Value &item)
{
    // Both must hold: an "apply_id" of "-1" leads to "sale_price" even if the other price is
    // there.
    const bool isSoldForYuanbao = isSet(item["apply_id"]) && isValidText(item["yb_kill_price"]);
    return item[isSoldForYuanbao ? "yb_kill_price" : "sale_price"];
}

static Value getMoreBtnConfInCompo168(const Value &floor)
{
    return isSet(floor["floor_link_url"]) ? floor : Value();
}

static Value getTitleConfInCompo188GuanList(const Value &floor)
{
    return isSet(floor["floor_title"]) ? floor : Value();
}

static Value getIs_SKInCompo200(const Value &flag)
{
    if (!isValidText(flag))
        return {};
    // Just the exact "N" gives "0". A missing flag has already given an absent value, not "0".
    return flag.text() == "N" ? "0" : "1";
}

static Value getImgUrl(const Value &url)
{
    // Answers with the local picture only. If there is a URL the result is absent, whereas
    // getLinkUrl() hands its argument back.
    return url.text().isEmpty() ? Value("local.cms_expect.png") : Value();
}

static Value getLinkUrl(const Value &link)
{
    return link.text().isEmpty() ? Value("seckill://page_id=0") : link;
}

Value CMSPlugIn::call(const QString &name, const Value &argument)
{
    static const QHash<QString, Value (*)(const Value &)> plugIns {
        { "getPriceValueInCompo166", getPriceValueInCompo166 },
        { "getMoreBtnConfInCompo168", getMoreBtnConfInCompo168 },
        { "getTitleConfInCompo188GuanList", getTitleConfInCompo188GuanList },
        { "getIs_SKInCompo200", getIs_SKInCompo200 },
        { "getImgUrl", getImgUrl },
        { "getLinkUrl", getLinkUrl },
    };
    // For an unknown name value() gives a null pointer, hence the check before the call.
    const auto plugIn = plugIns.value(name);
    return plugIn ? plugIn(argument) : Value();
}
