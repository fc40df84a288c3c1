#include "shell/links/share_link.h"

#include "base/text.h"
#include "core/support/links.h"
#include "kit/overlays/loading_view.h"
#include "kit/panels/slide_layer.h"
#include "net/http.h"
#include "shell/share/share_button_view.h"
#include "shell/tab_bar_controller.h"

namespace {

// Loads an offer's icon while the screen waits. It hangs on that screen, and ends with it.
struct IconDownload {
    net::Pending transfer;
    QString icon;
    Weak<ui::ViewController> front; // Where it was begun.
};

// What is presented lies over the tabs: a product's big pictures can be shared from there.
ui::ViewController *frontScreen()
{
    ui::ViewController *const top = VLUIUtils::topScreen();
    return top->presented() ? top->presented() : top;
}

void offer(ui::ViewController &from, const ShareOffer &offer)
{
    const SharedItem item { offer.title, offer.link, offer.imageURL, offer.icon };
    // Asks whether there is a type, not which: 0 also goes straight to one service.
    if (offer.type)
        return VLShareCenter::sharedCenter().shareType(ShareType(*offer.type), item, &from);
    VLSlideLayer::sharedLayer().callSlideLayerWithView(
        make<ShareButtonView>(item, offer.channel, offer.logData.logPage, &from), SlideEdge::Bottom);
}

}

void openShareLink(const QString &link, const LinkData &data)
{
    const auto value = [&](const char *key) { return unescape(VLFunction::getProperty(key, link)); };
    const QString icon = value("icon");
    ShareOffer shared { .title = value("title"),
        .link = value("link"),
        .imageURL = value("image"),
        .channel = value("channel"),
        .logData = data };

    if (const QString type = VLFunction::getProperty("type", link); !type.isEmpty()) {
        // A link with a type skips the buttons and must be complete: nothing is shown if link,
        // title or icon is missing. Without a type these may be missing, and the icon's address
        // stands in for a missing image.
        if (shared.link.isEmpty() || shared.title.isEmpty() || icon.isEmpty())
            return;
        shared.type = int(integerOf(type));
    } else if (shared.imageURL.isEmpty()) {
        shared.imageURL = icon;
    }
    offerWithIcon(shared, icon);
}

void offerWithIcon(ShareOffer shared, const QString &icon)
{
    ui::ViewController *const screen = VLUIUtils::topScreen();
    if (icon == ClientIcon)
        shared.icon = ClientIcon;
    if (!VLFunction::isWebAddress(icon))
        return offer(*screen, shared);

    auto &download = screen->attached<IconDownload>();
    // The same icon asked for again on the same front screen changes nothing while the first
    // transfer is under way.
    if (download.transfer && download.icon == icon && download.front.get() == frontScreen())
        return; // The bar's button can be tapped again.
    VLLoadingView::showFromView(screen->view());
    const auto didDecode
        = [screen, front = Weak<ui::ViewController>(frontScreen()), shared](const graphics::Image &image) mutable {
              // Closed before the check below, so the mask goes even if nothing is offered.
              VLLoadingView::closeFromView(screen->view());
              shared.icon = image;
              if (front.get() == frontScreen()) // Else the customer has gone on to something else.
                  offer(*screen, shared);
          };
    const auto didLoad = [screen, didDecode](const net::Response &response) {
        // A failed load goes on with no bytes, so a missing icon doesn't stop the offer.
        const QByteArray bytes = response.isOk() ? response.body : QByteArray();
        inBackground([bytes] { return graphics::Image::decode(bytes); }, { screen, didDecode });
    };
    download = { net::send({ .url = icon, .isRead = true }, { screen, didLoad }), icon, frontScreen() };
}
