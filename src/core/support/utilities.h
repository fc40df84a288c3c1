#pragma once

#include <QStringList>

namespace Utilities {

// In small-image mode a mobile network carries the smallest pictures only. It is off at each start.
void openSmallImageModelue(bool isOn);
bool getSmallImageModelue();
QString chooseImageSize(); // The letter that requests send as "img_size".
QString replaceBigImageToSmall(const QString &url);

QString promotionTextForType(const QString &type); // Null for an unknown type.

QString gen_cart_id(); // Spare. The time and three random digits.
QStringList sortArray(QStringList numbers); // Spare. Rising, by their values.

}
