/*
 * Checks page parts on their own, without a product page around them: the exchange offer's cell,
 * the line for products bought together, a gift cell and the vibration of the buy bar. SetUp
 * pushes one empty screen, and stack() puts cells on it one below the other, so a single picture
 * can show several states.
 */
#include "device/stand_ins.h"
#include "features/product/buying/gift_pick_view.h"
#include "features/product/rows/info_cells.h"
#include "services/product/product_page.h"
#include "support/shop_test.h"

namespace {

class SpareRows : public ShopTest {
protected:
    void SetUp() override
    {
        ShopTest::SetUp();
        screen_->view().setBackground(Palette::gridGround);
        push(screen_);
    }

    template <class Cell>
    Cell &stack(const Ref<Cell> &cell)
    {
        // A cell is placed by the height it reports itself, with a gap of 5 to the next. The
        // reference stays valid because the screen holds the cell.
        cell->setFrame({ 0, bottom_, 320, cell->height() });
        bottom_ += cell->height() + 5;
        return screen_->view().add(cell);
    }

private:
    const Ref<ui::ViewController> screen_ = make<ui::ViewController>();
    double bottom_ = 0;
};

}

TEST_F(SpareRows, theClubsOfferFollowsStockChoiceAndReadingSample)
{
    // Without text_show the button falls back to "礼券兑换", and an offer already selected leaves the
    // title empty. Stock 0 disables the button. A reading sample makes the cell 54 higher, 123
    // instead of 69.
    const struct {
        const char *offer, *stock, *sample, *title;
        bool isEnabled;
        double height;
    } cases[] = {
        { R"({"text_show": "200 元宝兑换", "selected": "0"})", "1", "0", "200 元宝兑换", true, 69 },
        { R"({"selected": "0"})", "0", "1", "礼券兑换", false, 123 },
        { R"({"selected": "1"})", "1", "0", "", true, 69 },
    };
    for (const auto &[offer, stock, sample, title, isEnabled, height] : cases) {
        ProductV2 product;
        product.ybuyInfo = recordFrom<ZuvidevInfo>(Value::fromJson(offer));
        product.productInfoNew = Shared<ProductInfoNewV2>::create();
        auto &stockInfo = product.productInfoNew.edit().stockInfo;
        // Creates the stock record by the field's own type, since the handle has to point to
        // something before edit() can fill it.
        stockInfo = std::remove_reference_t<decltype(stockInfo)>::create();
        stockInfo.edit().stock_status = stock;
        // The sample flag is put only into the raw dictionary, not into the record above.
        product.dictOriginalData = Value::fromJson(
            QByteArray(R"({"product_info_new": {"ebook_info": {"read_ebook_at_h5": )") + sample + "}}}");
        const YuanBaoCell &cell = stack(make<YuanBaoCell>(product));
        EXPECT_EQ(cell.yuanbaoButton().title(), QString(title));
        EXPECT_EQ(cell.yuanbaoButton().isEnabled(), isEnabled) << offer;
        EXPECT_EQ(cell.height(), height) << offer;
    }
    stack(make<PartnerCell>(
        QList<VLStyleLabel::Run> { { "2件组合购买 总价 ", Palette::ink, 14 }, { "¥ 88.00", Qt::red, 14 } }));
    EXPECT_TRUE(comesToRead("2件组合购买 总价 ¥ 88.00"));
    savePicture("spare-rows");
}

TEST_F(SpareRows, aGiftsHiddenMarkStaysHiddenWhenItIsBoundAgain)
{
    SingleGiftCell &cell = stack(make<SingleGiftCell>());
    const auto shownParts = [&] {
        return std::ranges::count_if(cell.content().subviews(), [](const auto &part) { return !part->isHidden(); });
    };
    cell.bindPromotionProduct({}, true);
    // Counted after a first binding, so the only difference left is the hidden mark: binding again
    // must not bring it back.
    const auto before = shownParts();
    cell.hideSelectButton();
    cell.bindPromotionProduct({}, true);
    EXPECT_EQ(shownParts(), before - 1);
}

TEST_F(SpareRows, theBuyBarsSoundVibrates)
{
    BuyProductView::playSoundEffect();
    EXPECT_TRUE(device::StandIns::record().contains("vibration"));
}
