#pragma once

#include "graphics/image.h"
#include "services/content/magazine_service.h"

// An issue on the device is a folder in the caches, named after its date:
//   config.ini               its description, as it came
//   config.plist             the page table made of that: for each page {"items": its hot-spots}
//   bigimages/big_01.jpg …   the pages
// All of these wait for the disk, so they are for workers.
namespace IssueFiles {

// The date comes from the server. One that is no plain name of its own has no folder: null.
QString folderOf(const QString &date);
bool isOnDevice(const QString &date);

Value pageTable(const QString &date);
graphics::Image pageImage(const QString &date, int page); // From 1.

// Makes the folder from the archive, and records the issue in "SavedIssues.plist". All or nothing.
bool install(const Magazine &issue, const QString &archive);

}
