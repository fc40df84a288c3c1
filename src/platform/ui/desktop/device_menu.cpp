/*
 * Builds a popup menu that stands in for the phone's hardware and for other apps. Each entry calls
 * device::StandIns, net::overrideReach or LifeCycle, either directly or after a dialog has asked
 * for a file or a link. The menu is made anew each time it is shown, so its ticks are read from
 * the current state and needn't be kept up to date. Nothing here waits: dialogs and menu open
 * without a nested event loop and delete themselves when closed.
 */
#include "ui/desktop/device_menu.h"

#include "device/photos.h"
#include "device/stand_ins.h"
#include "net/reach.h"
#include "ui/desktop/options.h"

#include <QFileDialog>
#include <QInputDialog>
#include <QMenu>
#include <QMessageBox>

namespace ui::desktop {

// Never exec(): an event loop inside an event would outlast a request to end the program.
template <class Dialog, class... Args>
static Dialog &openDialog(Args &&...args)
{
    // The dialog owns itself from here on. Opening is queued, so the caller can still set the file
    // mode and connect signals through the returned reference before anything shows. The reference
    // is for that set-up only, since closing deletes the dialog.
    auto *const dialog = new Dialog(std::forward<Args>(args)...);
    dialog->setAttribute(Qt::WA_DeleteOnClose);
    QMetaObject::invokeMethod(dialog, "open", Qt::QueuedConnection);
    return *dialog;
}

static void askForPush(QWidget &window)
{
    auto &dialog = openDialog<QFileDialog>(&window, "Push message", QString(), "JSON (*.json);;All files (*)");
    dialog.setFileMode(QFileDialog::ExistingFile);
    QObject::connect(&dialog, &QFileDialog::fileSelected, &window, [&window](const QString &path) {
        if (const Value payload = readPush(path))
            device::StandIns::sendPush(payload);
        else
            openDialog<QMessageBox>(
                QMessageBox::Warning, "Push message", "This file holds no JSON dictionary.", QMessageBox::Ok, &window);
    });
}

static void askForLink(QWidget &window)
{
    auto &dialog = openDialog<QInputDialog>(&window);
    dialog.setWindowTitle("Open link");
    dialog.setLabelText("The link that another app sends:");
    QObject::connect(&dialog, &QInputDialog::textValueSelected, &window,
        [](const QString &link) { device::StandIns::sendLink(link.trimmed(), {}); });
}

static void addUnlinkedScreens(QMenu &menu)
{
    for (const QString &name : LifeCycle::unlinkedScreens())
        menu.addAction(name, [name] { LifeCycle::enterForeground({ .screen = name }); });
}

static void addCamera(QMenu &menu)
{
    // Read once, while the menu is built. The click then asks for the opposite of what the tick
    // showed.
    const bool isConnected = device::hasPhotos(device::PhotoSource::Camera);
    QAction *const action = menu.addAction("Camera", [isConnected] { device::StandIns::connectCamera(!isConnected); });
    action->setCheckable(true);
    action->setChecked(isConnected);
}

static void addPhotoPermission(QMenu &menu)
{
    // The action passes the state after the click, so a newly set tick gives denied = true and
    // allowPhotos(false).
    QAction *const action
        = menu.addAction("No access to photos", [](bool denied) { device::StandIns::allowPhotos(!denied); });
    action->setCheckable(true);
    action->setChecked(!device::StandIns::allowsPhotos());
}

static void addNetworks(QMenu &menu)
{
    const std::pair<const char *, net::Reach> networks[] = { { "Wi-Fi", net::Reach::Wifi },
        { "Mobile network", net::Reach::Mobile }, { "No network", net::Reach::None } };
    for (const auto &network : networks) {
        // Captured by value, since the table is gone by the time an entry is clicked.
        QAction *const action = menu.addAction(network.first, [network] { net::overrideReach(network.second); });
        action->setCheckable(true);
        action->setChecked(net::reach() == network.second);
    }
    menu.addAction("Network as on the desktop", [] { net::overrideReach({}); });
}

static void addDiallingSwitch(QMenu &menu)
{
    QAction *const action = menu.addAction("Cannot dial", [](bool cannot) { device::StandIns::allowCalls(!cannot); });
    action->setCheckable(true);
    action->setChecked(!device::StandIns::allowsCalls());
}

void showDeviceMenu(QWidget &window, QPoint onDesktop)
{
    auto *const menu = new QMenu(&window);
    menu->setAttribute(Qt::WA_DeleteOnClose);
    // What follows the tab is only shown as a shortcut. The key itself is handled in
    // PhoneWidget::keyPressEvent.
    menu->addAction("Shake\tF5", device::StandIns::shake);
    menu->addAction("Push…", [&window] { askForPush(window); });
    menu->addAction("Open link…", [&window] { askForLink(window); });
    addUnlinkedScreens(*menu->addMenu("Show screen"));
    menu->addSeparator();
    addCamera(*menu);
    addPhotoPermission(*menu);
    menu->addSeparator();
    addNetworks(*menu);
    menu->addSeparator();
    addDiallingSwitch(*menu);
    menu->popup(onDesktop);
}

}
