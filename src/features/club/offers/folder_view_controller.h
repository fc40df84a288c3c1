#pragma once

#include "services/wallet/yuanbao_records.h"
#include "ui/views/view.h"

// The panel that chooses a category of coupons. Despite its name it is a view.
class FolderViewController : public ui::View {
public:
    FolderViewController(const Records<LQProductInfo> &categories, Action<const LQProductInfo &> chosen);
};
