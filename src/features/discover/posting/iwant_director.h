#pragma once

#include "ui/screens/view_controller.h"

// Leads from the choice of text, album or camera to the editor of a post. The flow ends with the screen that began it.
namespace IWantDirector {

void directFromViewController(ui::ViewController &root, const QString &topicId);

}
