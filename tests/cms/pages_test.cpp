/*
 * Runs whole CMS pages against the test shop, from the request to what can be read and tapped.
 * Pages are shown either by page id, which makes them load, or with data handed in, and replies
 * can be replaced beforehand to force errors or broken content. A page with nothing to draw must
 * offer a cover that loads again when tapped, while a page already shown must survive a failed
 * reload. One test feeds in randomly damaged data, and another follows the links from the home
 * page through the pages they name.
 */
#include "cms/cms_view.h"
#include "cms/components/scroll_view.h"
#include "cms/free_view_controller.h"
#include "cms/templates/engine.h"
#include "core/support/data.h"
#include "core/support/links.h"
#include "kit/controls/badge_view.h"
#include "kit/overlays/loading_view.h"
#include "sampleshop/catalogue/catalogue.h"
#include "services/messages/message_center.h"
#include "shell/links/routes.h"
#include "shell/screens.h"
#include "support/shop_test.h"

#include <random>

namespace {

class CmsPages : public ShopTest {
protected:
    // On a screen of its own. Without data it loads the page.
    Ref<VLCMSView> show(const QString &pageId, const Value &data = {})
    {
        const auto screen = make<ui::ViewController>();
        const auto page = make<VLCMSView>(QRectF(0, 0, 320, 455), pageId, LogPage::FreePage);
        page->setCmsData(data);
        screen->view().add(page);
        push(screen);
        waitForReplies();
        return page;
    }

    // Asks the service directly, without a view, and waits for its callback. Tests use this when
    // they need the raw reply.
    VLCmsInfo load(const QString &pageId)
    {
        return await<VLCmsInfo>([&](auto done) { service_.listCmsInfo(pageId, done); });
    }

    static void pullDown()
    {
        ui::Customer::drag({ 160, 230 }, { 160, 510 }, 0.6);
        skipAnimations();
    }

private:
    VLCmsService service_;
};

// Results are grouped by key and repeats are kept, so callers that need distinct texts remove
// duplicates themselves.
QStringList textsFor(std::initializer_list<QByteArray> keys, const Value &data)
{
    QStringList texts;
    for (const QByteArray &key : keys) {
        for (const Value &value : VLFunction::findValuesForKey(key, data))
            texts.append(value.text());
    }
    return texts;
}

// Here and there, a part is missing or of another kind.
Value mangled(const Value &value, std::mt19937 &dice)
{
    const Value strays[] = { {}, nullptr, -1, 1e300, "", "%s%n", Value::list(), Value::dictionary() };
    // Every node, the root included, has a 1 in 25 chance of being swapped for a stray. The
    // generator is passed by reference so that its sequence runs on through the whole tree; a copy
    // would repeat the same draws in each branch.
    if (dice() % 25 == 0)
        return strays[dice() % std::size(strays)];
    // A list is rebuilt from empty because its elements are appended; starting from the original
    // would keep the undamaged ones as well. Dictionary entries are overwritten by key, so there
    // the copy can start from the original.
    Value copy = value.isList() ? Value::list() : value;
    for (const Value &element : value.elements())
        copy.append(mangled(element, dice));
    for (const auto &[key, part] : value.entries())
        copy.set(key, mangled(part, dice));
    return copy;
}

}

TEST_F(CmsPages, homeShowsItsBlocksAndOpensAProduct)
{
    logIn("lin");
    const auto page = show(CmsPage::Home);
    for (const char *text : { "潮流服饰", "全部频道", "限时秒杀", "¥129", "¥399" })
        EXPECT_TRUE(comesToRead(text));
    skipTime(1);
    EXPECT_TRUE(eventually([] { return findView<VLBadgeView>(); }));
    savePicture("cms-home");
    VLMessageCenter::clearAllUnreadMessageState();
    EXPECT_FALSE(findView<VLBadgeView>());

    // The tapped product opens over the page, which is why the page is expected to have left the
    // window.
    scrollTo("抱抱熊 60cm");
    tap("抱抱熊 60cm");
    EXPECT_FALSE(page->isInWindow());
}

TEST_F(CmsPages, pullReloadsAndAFailureKeepsThePage)
{
    show(CmsPage::Home);
    // The error answers one request only, so the first pull fails and the second gets a normal
    // reply again.
    shop.on("list_cms_info").error(7, "系统繁忙");
    pullDown();
    EXPECT_TRUE(comesToRead("系统繁忙"));
    EXPECT_TRUE(reads("限时秒杀"));
    EXPECT_FALSE(findView<VLLoadingView>());

    skipAnimations();
    // The new title is JSON text, hence the quotes inside it. Reading it afterwards proves that
    // the second pull showed fresh data and not the page kept from before.
    shop.on("list_cms_info").set("/ret/2/content/conf/floor_title", R"("午夜秒杀")");
    pullDown();
    EXPECT_TRUE(comesToRead("午夜秒杀"));
}

TEST_F(CmsPages, pageWithNothingToShowOffersToLoadAgain)
{
    // Three ways to end up with nothing to draw: an error code, a component id without a template,
    // and a template whose JSON breaks off.
    const QByteArray replies[] = {
        R"({"errorCode":7})",
        R"({"errorCode":0,"ret":[{"component_id":"9999"}]})",
        R"({"errorCode":0,"ret":[{"component_id":"8"}],"templetInfo":[{"content":"{\"layoutInfo\":[{"}]})",
    };
    for (const QByteArray &reply : replies) {
        // The reply serves only the first request, so tapping the cover loads the shop's own page
        // 3021.
        shop.on("list_cms_info").where("pageid", "3021").body(reply);
        show("3021");
        ASSERT_TRUE(findView<VLLoadingView>()) << reply.toStdString();
        tap(*findView<VLLoadingView>());
        EXPECT_TRUE(comesToRead("一盏暖灯"));
        skipAnimations();
        EXPECT_FALSE(findView<VLLoadingView>());
        // The screen has to go before the next round, which searches for a cover and a text again.
        goBack();
    }
}

TEST_F(CmsPages, mangledHomeShowsWhatItCanOrTheCover)
{
    const Value home = load(CmsPage::Home).dictOriginalData;
    Value templete = TempleteEngine::bundleFile("templete_datadrive");
    templete.set("component_templetes", TempleteEngine::bundleFile("compo_templetes_for_iphone"));
    const auto page = show(CmsPage::Home, home);

    // The fixed seed makes each run damage the same parts, so a failing round can be repeated.
    std::mt19937 dice(7);
    int blanks = 0;
    for (int round = 0; round < 16; ++round) {
        Value data = mangled(home, dice);
        const QByteArray text = mangled(templete, dice).json();
        // Rounds 0, 5, 10 and 15 cut the text in half, which leaves JSON that cannot be parsed; in
        // the others it is well formed but damaged in content.
        const QString content = QString::fromUtf8(round % 5 == 0 ? text.left(text.size() / 2) : text);
        // The template is set after the data was mangled, so the damage to the data cannot remove
        // it.
        data.set("templetInfo", Value::list({ Value::dictionary({ { "content", content } }) }));
        page->setCmsData(data);
        skipAnimations();
        EXPECT_TRUE(page->snapshot());
        // Cover and content must exclude each other: a blank page without a cover would be a dead
        // end, and a cover over content would hide it.
        EXPECT_EQ(page->contentView().isBlank(), bool(findView<VLLoadingView>())) << round;
        blanks += page->contentView().isBlank();
    }
    // Without this limit, a page that answered every round with the cover would pass.
    EXPECT_LT(blanks, 8);
}

TEST_F(CmsPages, everyLinkFromHomeLeadsToContent)
{
    QStringList pages { CmsPage::Home };
    QStringList pictures;
    // The list grows while it is walked, so the loop goes by index and reads the size anew each
    // time. It ends once no page names an unvisited one.
    for (qsizetype next = 0; next < pages.size(); ++next) {
        SCOPED_TRACE("Page " + pages[next].toStdString());
        const VLCmsInfo reply = load(pages[next]);
        const Value &data = reply.dictOriginalData;
        ASSERT_GT(data["ret"].count(), 0);
        if (const Value templete = TempleteEngine::templeteForData(data, next == 0 ? Value::dictionary() : Value())) {
            for (const Value &entry : data["ret"].elements()) {
                // A template is looked up by component id and model name joined with "+"; without
                // a model name the key ends in the "+", as in "8+".
                const QString key = entry["component_id"].text() + '+' + entry.at("content.conf.model_name").text();
                const bool isDrawn = TempleteEngine::compoDicForComponentID(key, templete).isDictionary();
                // On the home page each component must have a template. On later pages one may
                // lack it, provided the page's template is not data driven.
                EXPECT_TRUE(isDrawn || (next > 0 && !TempleteEngine::isDataDrive(templete))) << key.toStdString();
            }
        }

        pictures += textsFor({ "img_url" }, data);
        pages += textsFor({ "page_id" }, data["screenInfo"]);
        for (const QString &link : textsFor({ "link_url", "floor_link_url" }, data)) {
            SCOPED_TRACE(link.toStdString());
            if (VLFunction::isPureInt(link))
                continue; // A category of a pavilion's search.
            const auto &catalogue = sampleshop::catalogue();
            // A link must fit some route, and the ids in it must lead somewhere: a page is queued
            // for a visit, a product must exist, and a category must hold products.
            EXPECT_TRUE(std::ranges::any_of(routes(), [&](const Route &route) { return route.fits(link); }));
            if (const QString id = VLFunction::getProperty("page_id", link); !id.isEmpty())
                pages.append(id);
            if (const QString id = VLFunction::getProperty("pid", link); !id.isEmpty()) {
                EXPECT_TRUE(catalogue.item(id.toLongLong()).product);
            }
            if (const QString id = VLFunction::getProperty("cid", link); !id.isEmpty()) {
                const auto *const category = catalogue.findCategory(id.toLongLong());
                EXPECT_TRUE(category && !catalogue.productsIn(*category).isEmpty());
            }
        }
        // The first occurrence is the one kept, so pages already visited stay in place before the
        // index and are not loaded again.
        pages.removeDuplicates();
    }
    // Guards against a walk that ends early and passes because it hardly checked anything.
    EXPECT_GT(pages.size(), 10);

    pictures.removeDuplicates();
    for (const QString &picture : pictures) {
        if (picture.contains('-')) {
            // The image name is the last path segment up to its first dot: "/img/a-b.jpg" gives
            // "a-b".
            EXPECT_TRUE(ui::Image(picture.section('/', -1).section('.', 0, 0))) << picture.toStdString();
        }
    }
}

TEST_F(CmsPages, freePageLoadsByLinkAndNamesItself)
{
    // The two replies are used up in this order, an error and then a list where a dictionary
    // belongs. Each must bring up the cover, and the tap after the second one gets the real page.
    shop.on("list_cms_info").where("pageid", "3011").error(7);
    shop.on("list_cms_info").where("pageid", "3011").body("[]");
    push(make<FreeViewController>("cms://page_id=3011"));
    for (int failure = 0; failure < 2; ++failure) {
        waitForReplies();
        ASSERT_TRUE(findView<VLLoadingView>()) << failure;
        tap(*findView<VLLoadingView>());
    }
    EXPECT_TRUE(comesToRead("数码焕新周"));
    EXPECT_TRUE(comesToRead("好声音"));
    savePicture("cms-promotion");
}

TEST_F(CmsPages, webComponentOffersItsShareLinkAndOpensOurLinks)
{
    // Both screens are replaced by blank ones with telling texts, so the text read later shows
    // which link was followed.
    screens().about.make = [] { return blankScreen("by share"); };
    screens().help.make = [] { return blankScreen("by link"); };
    const QString html = "<meta name='vlapp_share' content='about%3A%2F%2F'><a href='help://'>帮助</a> "
                         "<a href='about://'>关于</a>";
    const Value content = Value::dictionary({ { "value", Value::dictionary({ { "html", html } }) } });
    Value templete = TempleteEngine::bundleFile("templete_html_string");
    templete.set("pageInfo", Value::dictionary({ { "sys_navigation", "1" } }));
    const Value data = Value::dictionary({ { "ret", Value::list({ Value::dictionary({ { "content", content } }) }) } });

    const auto host = make<ui::ViewController>();
    const auto page = make<FreeViewController>("1", data, templete);
    // The page's view sits inside another controller's screen here, unlike in the test above where
    // the page is pushed itself, so its links have to open from within a host.
    host->view().add(*page);
    push(host);
    tap("分享");
    EXPECT_TRUE(comesToRead("by share"));
    goBack();
    tapInPage("关于");
    EXPECT_TRUE(comesToRead("by share"));
    goBack();
    tapInPage("帮助");
    EXPECT_TRUE(comesToRead("by link"));
}
