/*
 * Runs a navigation stack whose root is the list of albums, with a grid for the first album pushed
 * on top of it. Loaded albums arrive in albumsDidLoad(), which refreshes the list and, the first
 * time, fills that grid. A tapped row goes back to the picker, which pushes a new grid; the grid
 * in turn calls finish() with the chosen files. The covers and the grid's tiles share one
 * thumbnail view, which loads in the background.
 */
#include "features/discover/photos/album_picker.h"

#include "features/discover/photos/morvil_assets_controller.h"
#include "kit/tables/plain_table.h"
#include "kit/view_parts.h"
#include "ui/controls/button.h"

class AlbumListController : public ui::ViewController, public ui::TableDataSource {
public:
    explicit AlbumListController(AlbumPicker &picker)
        : picker_(&picker)
    {
        setTitle("相册");
        navigationItem().setRight({ picker.cancelButton() });
    }

    void setAlbums(const QList<device::Album> &albums)
    {
        albums_ = albums;
        table_->reload();
    }

private:
    struct Cell : ui::TableCell {
        Cell()
        {
            content().add(cover);
            content().add(name);
            setAccessory(make<ui::ImageView>(QRectF(), "cart_arrow"));
        }

        const Ref<ThumbnailView> cover = make<ThumbnailView>(QRectF(15, 8, 56, 56));
        const Ref<ui::Label> name = make<ui::Label>(QRectF(83, 0, 200, 72), "", 15, Palette::ink);
    };

    void viewDidLoad() override
    {
        fillWithTable(*this, table_, this);
        table_->setBackground(Palette::white);
    }

    int numberOfRows(ui::TableView &, int) override { return albums_.size(); }
    double heightForRow(ui::TableView &, ui::IndexPath) override { return 72; }

    Ref<ui::TableCell> cellForRow(ui::TableView &table, ui::IndexPath path) override
    {
        const device::Album album = albums_.value(path.row);
        const auto cell = table.reuse<Cell>("album");
        // The cover is the album's last photo. In an empty album the index is -1, for which
        // value() gives a null string, and setPhoto() takes that as no photo.
        cell->cover->setPhoto(album.photos.value(album.photos.size() - 1));
        cell->name->setText(QString("%1 (%2)").arg(album.name, QString::number(album.photos.size())));
        return cell;
    }

    void didSelectRow(ui::TableView &table, ui::IndexPath path) override
    {
        table.deselectRow(path);
        if (picker_)
            picker_.get()->showAlbum(albums_.value(path.row));
    }

    // Weak, because the picker's stack keeps this controller alive and a strong reference back
    // would close a cycle.
    const Weak<AlbumPicker> picker_;
    QList<device::Album> albums_;
    const Ref<ui::TableView> table_ = make<ui::TableView>();
};

AlbumPicker::AlbumPicker(const Rules &rules, Action<const QStringList &> picked)
    : VLNavigationController(nullptr)
    , rules_(rules)
    , picked_(std::move(picked))
    , library_(make<device::PhotoLibrary>(rules.filter))
{
}

AlbumPicker::~AlbumPicker() = default;

void AlbumPicker::viewDidLoad()
{
    VLNavigationController::viewDidLoad();
    const auto list = make<AlbumListController>(*this);
    const auto grid = make<MorvilAssetsController>(*this);
    // The picker keeps weak pointers to both screens; the stack owns them once they are pushed.
    list_ = list.get();
    awaitingCameraRoll_ = grid.get();
    push(list, ui::Animated::No);
    push(grid, ui::Animated::No);

    library_->onChange({ this, &AlbumPicker::libraryDidChange });
    library_->loadAlbums({ this, &AlbumPicker::albumsDidLoad });
}

void AlbumPicker::albumsDidLoad(const device::PhotoLibrary::Albums &albums)
{
    // Without a result there is nothing to show: the picker leaves after half a second, and
    // picked_ is not called.
    if (!albums)
        return after(0.5, { this, [this] { dismiss(); } });
    list_.get()->setAlbums(*albums);
    // Reading the pointer also empties it, so a later load, after a change of the library,
    // refreshes the list alone. It gives null too if the grid has gone by now.
    if (const Ref<MorvilAssetsController> grid = std::exchange(awaitingCameraRoll_, nullptr).get())
        grid->setAlbum(albums->first());
}

// What was ticked may be gone.
void AlbumPicker::libraryDidChange()
{
    // A grid keeps its ticks as indexes into its own list of photos, which a changed library no
    // longer matches. So the grids go, and the customer starts again from the fresh list.
    popToRoot();
    library_->loadAlbums({ this, &AlbumPicker::albumsDidLoad });
}

void AlbumPicker::showAlbum(const device::Album &album)
{
    const auto grid = make<MorvilAssetsController>(*this);
    grid->setAlbum(album);
    push(grid);
}

void AlbumPicker::finish(const QStringList &photos)
{
    // The closure takes the action and the files with it, so it needs nothing of the picker when
    // the dismissal ends. The exchange leaves picked_ empty.
    dismiss(ui::Animated::Yes, Action<>::unowned([picked = std::exchange(picked_, {}), photos] { picked(photos); }));
}

Ref<ui::View> AlbumPicker::cancelButton()
{
    const auto button = ui::barButton("取消", { this, [this] { dismiss(); } });
    button->setTitleColor(Palette::dark);
    return button;
}

ThumbnailView::ThumbnailView(QRectF frame)
    : ImageView(frame)
{
    setBackground(Palette::pale);
}

void ThumbnailView::setPhoto(const QString &file)
{
    // A grid shows its visible tiles again after a tick; an unchanged file stops here, so its
    // picture neither blinks nor loads again.
    if (std::exchange(file_, file) == file)
        return;
    // A reused cell would otherwise show its former photo until the new one arrives. If a load is
    // running, it is enough that file_ has changed: didLoad looks at it.
    setImage({});
    if (!isLoading_)
        load();
}

void ThumbnailView::load()
{
    isLoading_ = !file_.isNull();
    if (!isLoading_)
        return;
    // Say A is loading while B and then C are set. When A arrives it no longer matches file_, so
    // load() starts on C, and B is never read. If the photo was set to null meanwhile, load()
    // clears the flag and stops.
    const auto didLoad = [this, file = file_](const ui::Image &thumbnail) {
        if (file != file_)
            return load();
        isLoading_ = false;
        setImage(thumbnail);
    };
    // The work gets copies of the file and the width, so it doesn't touch the view from the
    // background.
    inBackground(
        [file = file_, side = width()] { return device::PhotoLibrary::thumbnail(file, side); }, { this, didLoad });
}
