/*
 * Runs the gallery in one of two ways. With --save as the first argument it sets up an offscreen
 * Qt application in a temporary home and lets saveSheet decide the exit status. Otherwise it opens
 * an application whose root is a list of the pages; choosing a row builds that page's screen
 * afresh and pushes it. The artwork is installed before either way starts.
 */
#include "gallery.h"

#include "base/files.h"
#include "base/program.h"
#include "core/images/artwork.h"
#include "kit/palette.h"
#include "ui/screens/application.h"
#include "ui/screens/navigation_controller.h"
#include "ui/tables/table_view.h"
#include "ui/views/label.h"
#include "ui/views/window.h"

#include <QApplication>
#include <QFileInfo>
#include <QScopeGuard>
#include <QTemporaryDir>

namespace {

struct PageCell : ui::TableCell {
    ui::Label &name = content().add(make<ui::Label>(QRectF(15, 0, 290, 44), QString(), 14, Palette::ink));
};

class PageList : public ui::ViewController, public ui::TableDataSource {
    void viewDidLoad() override
    {
        setTitle("Gallery");
        auto &table = view().add(make<ui::TableView>());
        table.setFrame(view().bounds());
        table.setResizing(ui::FlexibleSize);
        table.setDataSource(this);
    }

    int numberOfRows(ui::TableView &, int) override { return pages_.size(); }

    Ref<ui::TableCell> cellForRow(ui::TableView &table, ui::IndexPath path) override
    {
        const auto cell = table.reuse<PageCell>("page");
        cell->name.setText(pages_[path.row]->name);
        return cell;
    }

    void didSelectRow(ui::TableView &table, ui::IndexPath path) override
    {
        table.deselectRow(path);
        push(pages_[path.row]->makeScreen());
    }

    // Taken once with the list, so that a row number means the same page in cellForRow and in
    // didSelectRow.
    const QList<const GalleryPage *> pages_ = GalleryPage::all();
};

class Gallery : public ui::Application {
    QString name() const override { return "Velora gallery"; }
    void didLaunch() override { ui::window().setRoot(make<ui::NavigationController>(make<PageList>())); }
};

int saveUnseen(int argc, char **argv)
{
    if (argc < 3 || argc > 4) {
        std::fputs("Usage: gallery --save FILE [the beginning of page names]\n", stderr);
        return EXIT_FAILURE;
    }
    // Declared first so that it is destroyed last: Program::finish runs while the QApplication
    // still exists, then that goes, then the directory.
    const QTemporaryDir home;
    // Qt reads the platform and the attribute below while the application is constructed, so they
    // must be set before it.
    qputenv("QT_QPA_PLATFORM", "offscreen");
    qputenv("XDG_RUNTIME_DIR", home.path().toUtf8());
    QCoreApplication::setAttribute(Qt::AA_ShareOpenGLContexts); // For web pages.
    const QApplication qt(argc, argv);
    const QScopeGuard finish(Program::finish);
    Files::setHome(home.path());
    // When argc is 3, argv[3] is the null that ends argv. It becomes an empty prefix, with which
    // every name begins.
    return saveSheet(QFileInfo(argv[2]).absoluteFilePath(), argv[3]);
}

}

int main(int argc, char **argv)
{
    installArtwork();
    if (argc > 1 && std::string_view(argv[1]) == "--save")
        return saveUnseen(argc, argv);
    return ui::run<Gallery>(argc, argv);
}
