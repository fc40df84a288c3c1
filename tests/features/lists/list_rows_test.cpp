/*
 * Puts the filter rows and an advert row side by side on one screen and checks that the texts
 * given to them can be read. The general row also takes its text from a notice, which other rows
 * may hear too, so the title in it decides whom it is for.
 */
#include "base/notices.h"
#include "features/lists/filter/filter_rows.h"
#include "features/lists/what_ads_cell.h"
#include "support/shop_test.h"

using ListRows = ShopTest;

TEST_F(ListRows, showWhatTheyAreGivenAndHearOnlyTheirOwnTitle)
{
    const auto screen = make<ui::ViewController>();
    ui::View &page = screen->view();
    page.setBackground(Palette::page);
    push(screen);

    auto &plain = page.add(make<FilterCell>());
    plain.setSize({ 320, 44 });
    plain.setTitle("品牌", "全部");
    ui::View &darkGround = page.add(make<ui::View>(QRectF(0, 50, 320, 44)));
    // A dark ground for the attribute button, so that its texts stand out in the saved picture.
    darkGround.setBackground(Palette::slate);
    darkGround.add(make<VLFilterAttributeBtn>(darkGround.bounds(), "材质")).setDetail("羊毛");

    auto &general = page.add(make<VLProFilterGeneralCell>());
    general.setFrame({ 0, 100, 270, VLProFilterGeneralCell::Height });
    general.setTitle("尺码", "不限");
    general.setIndicatorImage("product_filter_cell_close_normal");
    // The second notice names another title and must be ignored. If the row took it, 红色 would
    // replace XL and the check for XL below would fail.
    for (const auto &[title, subtitle] : { std::pair("尺码", "XL"), std::pair("颜色", "红色") })
        notify(
            VLProFilterGeneralCell::setTextNotice, Value::dictionary({ { "title", title }, { "subtitle", subtitle } }));

    auto &adverts = page.add(make<VLproductListWhatAdsCell>());
    adverts.setFrame({ 0, 160, 320, VLProductListCell::Height });
    adverts.updateView({ recordFrom<CommonProduct>(Value::fromJson(R"({"name": "台灯", "price": "99"})")) }, 0, {});

    for (const char *text : { "品牌", "全部", "材质", "羊毛", "尺码", "XL", "台灯" })
        EXPECT_TRUE(comesToRead(text));
    savePicture("list-rows");
    general.setIndicatorImage({});
    // Without an indicator picture the row stops showing its subtitle as well.
    EXPECT_TRUE(ceasesToRead("XL"));
}
