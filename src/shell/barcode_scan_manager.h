#pragma once

namespace BarcodeScanManager {

// Presents the scanner over the selected tab, unless something else is presented. The scanner opens what it finds.
void callBarcodeScan();

}
