/*
 * Presents the filter pickers and the old filter panel with a filter sent by the test shop, taps
 * their rows and compares what comes back. SetUp awaits the filter of category 1100 before a test
 * body runs, so names and ids can be read out of it. PickerListener receives the choices and
 * appends one string to heard for each, in order of arrival. A test may present several pickers in
 * turn and compare the whole list at its end, which also shows up a choice reported twice.
 */
#include "base/clock.h"
#include "features/old_lists/panel/gategory_view_controller.h"
#include "features/old_lists/pickers/filter_attribute_select_vc.h"
#include "features/old_lists/pickers/filter_category_select_vc.h"
#include "shell/navigation_controller.h"
#include "support/shop_test.h"

namespace {

struct PickerListener : Object, VLFilterAttributeSelectDelegate {
    void didFinishedSelectAttribute(const CommonAtt &, const std::optional<VLProductFilter::Attribute> &value) override
    {
        // No value means that the row for all values was chosen. That is kept apart from a
        // cancelled picker, which adds nothing.
        heard += value ? value->attValueName : "all";
    }
    void didFinishedSelectBrand(const std::optional<VLProductFilter::Brand> &brand) override
    {
        heard += brand ? brand->name : "all";
    }
    void didFinishedSelectShopType(const QString &code) override { heard += code; }
    void didSelectCategory(const Shared<CommonCategory> &category, const std::optional<VLFilter> &filter)
    {
        // A filter given here needs a categoryPath with at least one element, since last() has
        // nothing to return otherwise. Naming both the category and the end of its path shows
        // whether the two belong together.
        heard += category->Name + '|' + (filter ? filter->categoryPath.last()->Name : "none");
    }

    QStringList heard;
};

class Pickers : public ShopTest {
protected:
    void SetUp() override
    {
        ShopTest::SetUp();
        VLFilterService service;
        filter = await<VLFilter>([&](auto done) { service.getCateFilterWithCategoryId("1100", {}, done); });
        listener = make<PickerListener>();
    }

    static void present(const Ref<ui::ViewController> &picker)
    {
        VLTabBarController::current()->present(make<VLNavigationController>(picker));
        skipAnimations();
    }

    void presentCategories(const QString &original)
    {
        using Picker = VLFilterCategorySelectVC;
        const Picker::Inputs inputs { .categoryPath = filter.categoryPath,
            .categorys = filter.categories,
            .originalCatId = original,
            .result = filter };
        present(make<Picker>(inputs, Picker::Finished(listener.get(), &PickerListener::didSelectCategory)));
    }

    static void tapCategory(const QString &name)
    {
        // A category row reads as its name, a space and a full-width bracket, which sets it apart
        // from other texts that merely hold the name. value(0) yields an empty string if no row
        // matches.
        tap(texts().filter(name + " （").value(0));
        waitForReplies();
    }

    VLFilter filter;
    Ref<PickerListener> listener;
};

}

TEST_F(Pickers, aCategoryComesWithItsOwnFilterOrWithNone)
{
    presentCategories("9");
    EXPECT_TRUE(texts().filter("潮流女装").isEmpty());
    tap("确定");

    presentCategories("10"); // A part of "1100".
    savePicture("category-picker");
    tapCategory("大衣");
    tap("确定");

    presentCategories("1100");
    tapCategory("大衣");
    // Fails the request made by the next tap. The category is still reported, but with no filter
    // rather than the one of 大衣 chosen before.
    shop.on("list_filter").error(7);
    tapCategory("潮流女装");
    tap("确定");
    EXPECT_EQ(listener->heard, QStringList({ "潮流女装|潮流女装", "大衣|大衣", "潮流女装|none" }));
}

TEST_F(Pickers, aCategoryThatFailsSaysSoAndIsAskedForAgainUntilItHasCome)
{
    presentCategories("1100");
    // Requests sent up to here don't count. Of the three taps below, the first fails, the second
    // asks again and the third finds the filter there, hence before + 2.
    const qsizetype before = sent("list_filter").size();
    shop.on("list_filter").error(7, "系统繁忙");
    tapCategory("大衣");
    EXPECT_TRUE(reads("系统繁忙"));
    tapCategory("大衣");
    tapCategory("大衣");
    EXPECT_EQ(sent("list_filter").size(), before + 2);
    tap("确定");
    EXPECT_EQ(listener->heard, QStringList { "大衣|大衣" });
}

TEST_F(Pickers, aValueIsConfirmedOnceAndNotAfterCancelling)
{
    const VLFilterAttributeSelectVC::Delegate delegate = listener.get();
    const auto choose = [](const QStringList &rows) {
        // With the clock held, both taps land before the picker can close. For the fabric the
        // second row replaces the first, and a cancel after a brand leaves nothing to report, so
        // four pickers yield three entries.
        Clock::hold();
        for (const QString &row : rows)
            ui::Customer::tap(row);
        Clock::resume();
        skipTime(1);
        EXPECT_FALSE(VLTabBarController::current()->presented());
    };
    const CommonAtt &fabric = *filter.att[0];
    present(make<VLFilterAttributeSelectVC>(fabric, fabric.values[0], delegate));
    savePicture("attribute-picker");
    choose({ "全部" + fabric.Name, fabric.values[1]->Name });
    present(make<VLFilterAttributeSelectVC>(filter.brands, std::nullopt, delegate));
    choose({ filter.brands[0]->Name, "取消" });
    present(make<VLFilterAttributeSelectVC>(filter.brands, std::nullopt, delegate));
    choose({ "全部品牌" });
    present(make<VLFilterAttributeSelectVC>(filter.shop_type, QString(), delegate));
    choose({ "入驻商家" });
    EXPECT_EQ(listener->heard, QStringList({ fabric.values[1]->Name, "all", "2" }));
}

TEST_F(Pickers, theOldPanelMarksItsListAsFilteredUntilItIsRebuilt)
{
    struct List : ui::ViewController, GategoryDelegate {};
    const auto list = make<List>();
    present(list);
    const auto panel = make<GategoryViewController>(list.get());
    const auto stack = panel->embedIn(list->view(), list->view().bounds());
    panel->setFilter(filter);
    skipAnimations();
    EXPECT_FALSE(list->isC || panel->isC());
    tap("品牌");
    tap(filter.brands[0]->Name);
    EXPECT_TRUE(list->isC && panel->isC()); // Though the rows below it have no choice.
    // Setting even the same filter clears the mark on both the panel and its list.
    panel->setFilter(filter);
    skipAnimations();
    EXPECT_FALSE(list->isC || panel->isC());
}
