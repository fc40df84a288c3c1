/*
 * Asks for the products of one barcode as soon as the view loads, and fills the list with them. An
 * empty reply puts up a cover instead, whose button leaves this screen and calls the scanner
 * again.
 */
#include "features/search/scanner/scan_result_ctrlor.h"

#include "kit/overlays/empty_view.h"
#include "kit/products/search_result_product_cell.h"
#include "kit/view_parts.h"
#include "shell/barcode_scan_manager.h"
#include "shell/links/router.h"

namespace {

// Unpacks the shared product, as updateProduct() takes a plain one.
struct ScanResultCell : SearchResultProductCell {
    void setCellData(const Shared<CommonProduct> &product) { updateProduct(*product); }
};

}

ScanResultCtrlor::ScanResultCtrlor(const QString &barcode)
    : barcode_(barcode)
{
}

void ScanResultCtrlor::viewDidLoad()
{
    setTitle("扫描结果");
    fillWith(view(), list_);
    list_->tableView().setBackground(Palette::page);
    list_->tableView().setSeparatorColor(Palette::clear);
    loader_.load();
}

void ScanResultCtrlor::requestProducts()
{
    service_.listIsbnProduct(barcode_, loader_.expect(this, &ScanResultCtrlor::productsDidLoad));
}

void ScanResultCtrlor::productsDidLoad(const IsbnProduct &reply)
{
    if (reply.product.isEmpty()) {
        return VLEmptyView::showFromView(view(), "search_emptyResult_flag",
            QString("没有找到条形码为 %1 的商品").arg(barcode_),
            { "重新扫描", { this, &ScanResultCtrlor::scanAgain } });
    }
    const auto open = [this](const Shared<CommonProduct> &product) {
        // The action is handed the product and not its row, so the whole section is deselected.
        list_->deselectAllInSection(0, ui::Animated::Yes);
        VLUIUtils::actionForLinkURL("product://pid=" + product->vl_id);
    };
    list_->appendDataArray<ScanResultCell>(reply.product, { this, open });
    list_->refreshTable();
}

void ScanResultCtrlor::scanAgain()
{
    // Leaves before the scanner is called, and without animation, so that a new result does not
    // pile up on this empty one.
    leave(ui::Animated::No);
    BarcodeScanManager::callBarcodeScan();
}
