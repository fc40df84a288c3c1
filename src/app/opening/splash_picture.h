#pragma once

#include "graphics/image.h"
#include "services/content/cms_service.h"

// The picture that the shop wants shown at launch. Each launch fetches the one for the next.
class SplashPicture : public Object {
public:
    static graphics::Image bundled();
    static void loadStored(Action<const graphics::Image &> loaded); // No image if there is none, or it is broken.
    void update();

private:
    void splashURLDataDidLoad(const VLCmsInfo &page);
    void download(const QString &url);

    VLCmsService cmsSplashService_;
    net::Pending download_;
};
