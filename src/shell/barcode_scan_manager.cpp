/*
 * Opens the scanner inside a navigation controller of its own; without a top screen nothing
 * happens.
 */
#include "shell/barcode_scan_manager.h"

#include "shell/navigation_controller.h"
#include "shell/screens.h"
#include "shell/tab_bar_controller.h"

void BarcodeScanManager::callBarcodeScan()
{
    if (ui::ViewController *const top = VLUIUtils::topScreen())
        top->present(make<VLNavigationController>(screens().barcodeScanner()));
}
