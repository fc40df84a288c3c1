/*
 * Takes the source chosen in the entrance panel and opens the editor, at once for text and after
 * the album or camera has delivered for photos. The actions are bound to the root screen, which
 * presents what follows.
 */
#include "features/discover/posting/iwant_director.h"

#include "features/discover/posting/iwant_text_input_view_controller.h"
#include "features/discover/posting/share_entrance_view_controller.h"
#include "shell/navigation_controller.h"

static void beginPost(ui::ViewController &root, const QString &topicId, PostSource source)
{
    // Holds the root by plain reference, so wherever it is kept for later it must be bound to the
    // root, as below.
    const auto showEditor = [&root, topicId](const PostPhotos &photos) {
        root.present(make<VLNavigationController>(make<IWantTextInputViewController>(topicId, photos)));
    };
    switch (source) {
    case PostSource::None:
        return;
    case PostSource::Text:
        return showEditor({});
    case PostSource::Album:
        return pickFromAlbum(root, MostPhotosInPost, { &root, showEditor });
    case PostSource::Camera:
        return CameraUnit::action({ &root, showEditor });
    }
}

void IWantDirector::directFromViewController(ui::ViewController &root, const QString &topicId)
{
    ShareEntranceViewController::show(
        { &root, [&root, topicId](PostSource source) { beginPost(root, topicId, source); } });
}
