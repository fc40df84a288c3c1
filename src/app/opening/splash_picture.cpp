/*
 * Keeps a launch picture on disk and renews it for a later launch. update() asks for the current
 * address, compares it with the stored one and downloads if they differ or the file can't be read.
 * The stored address doubles as the mark that the file may be used.
 */
#include "app/opening/splash_picture.h"

#include "base/files.h"
#include "base/text.h"
#include "base/user_defaults.h"
#include "core/support/data.h"
#include "device/profile.h"

static constexpr auto UrlKey = "SplashImageURLFromCMS";

// The name is ours: one from the address could be that of the session's file.
static QString picturePath()
{
    return Files::documents() + "/SplashImage";
}

graphics::Image SplashPicture::bundled()
{
    // A height of 568 takes the first, 480 the second.
    return device::profile().screen.height() > 480 ? "Default-568h" : "Default";
}

void SplashPicture::loadStored(Action<const graphics::Image &> loaded)
{
    const auto read = [] {
        // Without a stored address the file isn't even read.
        return UserDefaults::value(UrlKey) ? graphics::Image::decode(Files::read(picturePath())) : graphics::Image();
    };
    inBackground(read, std::move(loaded));
}

void SplashPicture::update()
{
    cmsSplashService_.listCmsInfo(CmsPage::Splash, { this, &SplashPicture::splashURLDataDidLoad });
}

void SplashPicture::splashURLDataDidLoad(const VLCmsInfo &page)
{
    const QString url = page.dictOriginalData.at("ret.0.content.value.0.img_url").text();
    if (!VLFunction::checkStringValid(url))
        return;
    loadStored({ this, [this, url](const graphics::Image &stored) {
                    if (!stored || UserDefaults::value(UrlKey).text() != url)
                        download(url);
                } });
}

void SplashPicture::download(const QString &url)
{
    // The address goes before the file, so a launch during the download finds no mark and falls
    // back on the bundled picture.
    UserDefaults::set(UrlKey, {});
    Files::removeLater(picturePath());
    const auto store = [url](const net::Response &response) {
        if (!response.isOk())
            return;
        onWorkerThread([url, bytes = response.body] {
            // Decoded just as a test. Bytes that are no picture aren't stored, and the address
            // stays empty, so the next update tries again.
            if (!graphics::Image::decode(bytes))
                return;
            Files::writeLater(picturePath(), bytes); // In line behind the removal.
            UserDefaults::set(UrlKey, url);
        });
    };
    download_ = net::send({ .url = escapeAddress(url), .isRead = true }, { this, store });
}
