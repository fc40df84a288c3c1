#pragma once

#include <QString>

struct VLModel;

// For something that costs the customer anew each time it is sent. A refusal is a toast. If the shop may have acted all
// the same, an alert stays until it is read, and its `doubt` says where to look before trying again.
void tellPurchaseFailed(const VLModel &failure, const QString &doubt);
