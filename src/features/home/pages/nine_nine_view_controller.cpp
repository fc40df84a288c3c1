/*
 * Fills in the configured page when the link names none, and sets the read flag on construction,
 * before the page has loaded.
 */
#include "features/home/pages/nine_nine_view_controller.h"

#include "base/configuration.h"
#include "base/user_defaults.h"
#include "services/content/nine_nine_news.h"

VL9k9ViewController::VL9k9ViewController(const QString &pageId)
    : CMSBaseViewController(
        { .pageId = pageId.isEmpty() ? Configuration::value("nine_nine_page").text() : pageId, .hidesToolbar = true })
{
    setTitle("9块9");
    UserDefaults::set(NineNineNews::IsReadKey, true);
}
