#include "gallery.h"

#include "base/files.h"
#include "base/program.h"
#include "core/images/artwork.h"
#include "ui/application.h"
#include "ui/label.h"
#include "ui/navigation_controller.h"
#include "ui/table_view.h"
#include "ui/window.h"

#include <QApplication>
#include <QFileInfo>
#include <QScopeGuard>
#include <QTemporaryDir>

namespace {

int saveUnseen(int argc, char **argv)
{
    if (argc < 3 || argc > 4) {
        std::fputs("Usage: gallery --save FILE [the beginning of page names]\n", stderr);
        return EXIT_FAILURE;
    }
    const QTemporaryDir home;
    qputenv("QT_QPA_PLATFORM", "offscreen");
    QCoreApplication::setAttribute(Qt::AA_ShareOpenGLContexts); // For web pages.
    const QApplication qt(argc, argv);
    const QScopeGuard finish(Program::finish);
    Files::setHome(home.path());
    return saveSheet(QFileInfo(argv[2]).absoluteFilePath(), argv[3]);
}

}

int main(int argc, char **argv)
{
    installArtwork();
    return saveUnseen(argc, argv);
}
