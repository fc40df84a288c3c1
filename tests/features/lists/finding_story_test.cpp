/*
 * Plays one long visit through search, suggestions, the filter panel and categories, once on the
 * usual screen and once on a short one. The four parts run in a fixed order on one set of screens,
 * and a part begins where the one before it stopped: the list titled 耳机 共6个结果, for example, is
 * left open by the second part and tapped by the third. Pictures are saved along the way under a
 * prefix that keeps the two runs apart.
 */
#include "core/support/views.h"
#include "kit/panels/slide_layer.h"
#include "kit/products/product_item_view.h"
#include "shell/links/router.h"
#include "support/shop_test.h"
#include "ui/entry/text_field.h"
#include "ui/screens/navigation_controller.h"
#include "ui/tables/table_view.h"

namespace {

constexpr auto Placeholder = "搜索商品、品牌";

// The search screens, the list and the filter panel together, with nothing standing in for anything.
template <class Shop>
class Story : public Shop {
protected:
    using Shop::comesToRead, Shop::comesToReadPart, Shop::lastRequest, Shop::tap, Shop::type, Shop::waitForReplies;

    void tell(const QString &picturePrefix)
    {
        picturePrefix_ = picturePrefix;
        searchForSigns();
        pickSuggestionAndFilter();
        searchFromList();
        walkCategories();
    }

private:
    void searchForSigns()
    {
        Shop::selectTab(Tab::Search);
        waitForReplies();
        show("start");
        // "&" and "=" separate fields in a request body, so an unencoded keyword would arrive as
        // "a" with a stray field b. The line break at the end submits the search.
        Shop::typeInto(Placeholder, "a&b=c\n");
        EXPECT_TRUE(comesToRead("a&b=c 共0个结果"));
        EXPECT_EQ(lastRequest("all_search").value("keyword"), "a&b=c");
        EXPECT_TRUE(comesToRead("抱歉，没有找到符合条件的商品"));
        show("nothing");
        Shop::goBack();
    }

    void pickSuggestionAndFilter()
    {
        Shop::typeInto(Placeholder, "耳机");
        EXPECT_TRUE(comesToRead("蓝牙耳机"));
        show("hints");
        // This suggestion names a category as well as a word, so the list is limited to both. The
        // next part depends on that.
        tap("在「手机数码」中搜索“耳机”");
        EXPECT_TRUE(comesToReadPart("耳机 共"));
        show("list");

        openFilter();
        Shop::scrollTo("声临");
        tap("声临");
        Shop::scrollTo("元");
        Shop::tap(*Shop::template findView<ui::TextField>()); // The highest price.
        type("200");
        show("price");
        // Ends the typing, so the price is taken over before the panel is confirmed.
        Shop::template findView<ui::TableView>()->endEditing();
        confirmFilter();
        show("filtered");
        const auto tiles = shownProducts();
        // Checked first, because the loop below would pass on an empty list without testing
        // anything.
        EXPECT_FALSE(tiles.isEmpty());
        for (const auto &product : tiles) {
            EXPECT_TRUE(product->name.startsWith("声临")) << product->name.toStdString();
            EXPECT_LE(product->price.toDouble(), 200);
        }

        openFilter();
        show("reopened");
        tap("清空筛选条件");
        waitForReplies();
        // After clearing, the full count has to return. The next part taps this exact title, so a
        // change in the shop's data would stop the story there.
        confirmFilter();
        EXPECT_TRUE(comesToRead("耳机 共6个结果"));
    }

    void searchFromList()
    {
        tap("耳机 共6个结果");
        show("from-list");
        // Tapping the title brought back the search field with its old word. Two backspaces remove
        // the two characters of 耳机 before the new word is typed.
        type("\b\b大衣\n");
        EXPECT_TRUE(comesToReadPart("大衣 共"));
        EXPECT_FALSE(shownProducts().isEmpty()) << "The category of the earlier search has gone with it.";
        // The new search takes the place of the old list: the search screen and one list make 2.
        EXPECT_EQ(VLUIUtils::selectedTab()->screens().size(), 2);
        show("switched");

        tap(*ui::Customer::viewReading(Shop::texts().filter("大衣 共").first()));
        type("\b\b耳机");
        // Unlike the plain search above, this one leaves the earlier list below it, so the first
        // step back shows 大衣 again and the second reaches the history.
        tap("在「手机数码」中搜索“耳机”");
        EXPECT_TRUE(comesToRead("耳机 共6个结果"));
        Shop::goBack();
        EXPECT_TRUE(comesToReadPart("大衣 共"));
        Shop::goBack();
        EXPECT_TRUE(comesToRead("搜索历史"));
        show("history");
    }

    void walkCategories()
    {
        Shop::selectTab(Tab::Category);
        EXPECT_TRUE(comesToRead("连衣裙"));
        show("categories");
        tap("全部");
        EXPECT_TRUE(comesToReadPart("潮流女装 共"));
        show("category-list");

        openFilter();
        // The number after the bracket depends on the shop's data, so the option is found by its
        // beginning.
        tap(Shop::texts().filter("连衣裙（").value(0));
        waitForReplies();
        show("subcategory");
        confirmFilter();
        EXPECT_TRUE(comesToReadPart("连衣裙 共"));

        openFilter();
        show("subcategory-reopened");
        tap("清空筛选条件");
        waitForReplies();
        confirmFilter();
        // Clearing returns to the category the list was opened with, although the filter confirmed
        // last had moved to a subcategory.
        EXPECT_TRUE(comesToReadPart("潮流女装 共"));
        Shop::goBack();
        EXPECT_TRUE(comesToRead("精选分类"));
    }

    void openFilter()
    {
        tap("筛选");
        waitForReplies();
    }

    void confirmFilter()
    {
        tap("确定");
        // The panel has a table of its own. It must be gone before shownProducts looks for one, or
        // the search could find the panel's instead of the list's.
        EXPECT_TRUE(eventually([] { return !VLSlideLayer::sharedLayer().slipPage(); }));
        waitForReplies();
    }

    // Without the adverts, which no filter narrows.
    static Records<CommonProduct> shownProducts()
    {
        Records<CommonProduct> products;
        auto &table = *Shop::template findView<ui::TableView>();
        for (const auto &tile : VLFunction::findAllSpecifyViewByClass<ProductItemView>(table)) {
            // Hidden tiles are left out because nobody sees them. An ad_id marks an advert, which
            // may break the brand and price limits checked by the caller.
            if (!tile->isHidden() && tile->info()->ad_id.isEmpty())
                products.append(tile->info());
        }
        return products;
    }

    void show(const QString &name) const { Shop::savePicture(picturePrefix_ + name); }

    QString picturePrefix_;
};
using FindingStory = Story<ShopTest>;
using ShortFindingStory = Story<ShortShopTest>;

TEST_F(FindingStory, leadsFromWordsAndCategoriesToNarrowedLists)
{
    tell("story-");
}

TEST_F(ShortFindingStory, leadsFromWordsAndCategoriesToNarrowedLists)
{
    tell("story-short-");
}

}
