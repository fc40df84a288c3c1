#pragma once

#include "features/home/pages/cms_base_view_controller.h"

// The 9.9 channel: the page that its link names, or else the configured one. Opening it clears the dot for its news.
class VL9k9ViewController : public CMSBaseViewController {
public:
    explicit VL9k9ViewController(const QString &pageId);
};
