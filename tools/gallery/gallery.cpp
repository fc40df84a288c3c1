/*
 * Keeps the gallery's pages by name and makes a screen for one on demand. A page enters the map in
 * its constructor; its screen runs the page's fill function on appearing, and that adds samples
 * from the top down.
 */
#include "gallery.h"

#include "kit/palette.h"
#include "ui/views/label.h"

namespace {

QMap<QString, const GalleryPage *> &pagesByName()
{
    // Made at first use, so static pages in other source files find it ready, in whatever order
    // they are constructed.
    static QMap<QString, const GalleryPage *> pages;
    return pages;
}

class PageScreen : public ui::ViewController {
public:
    explicit PageScreen(const GalleryPage &page)
        : fill_(page.fill)
    {
        setTitle(page.name);
    }

private:
    void viewDidLoad() override { view().setBackground(Palette::page); }
    void viewDidAppear() override
    {
        // Emptied on first use, so that coming back to the screen doesn't add the samples again.
        if (const auto fill = std::exchange(fill_, nullptr))
            fill(*this);
    }

    GalleryPage::Fill fill_;
};

}

GalleryPage::GalleryPage(const char *name, Fill fill)
    : name(name)
    , fill(fill)
{
    pagesByName().insert(name, this);
}

QList<const GalleryPage *> GalleryPage::all(const QString &prefix)
{
    // The map hands them out sorted by name; an empty prefix keeps them all.
    auto pages = pagesByName().values();
    pages.removeIf([&](const GalleryPage *page) { return !page->name.startsWith(prefix); });
    return pages;
}

Ref<ui::ViewController> GalleryPage::makeScreen() const
{
    return make<PageScreen>(*this);
}

void addSample(ui::ViewController &screen, const QString &caption, const Ref<ui::View> &view)
{
    const auto samples = screen.view().subviews();
    const double top = samples.isEmpty() ? 0 : samples.last()->frame().bottom();
    screen.view().add(make<ui::Label>(QRectF(10, top + 6, 300, 16), caption, 11, Palette::mid));
    // If the last sample ends at 50, the caption takes 56 to 72 and the view starts at 74.
    screen.view().add(view).setY(top + 24);
}
