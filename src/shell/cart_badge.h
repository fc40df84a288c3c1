#pragma once

#include "ui/views/label.h"

// The red count on a cart's icon. It keeps up with the cart by itself, and keeps its position as it grows.
class CartBadge : public ui::Label {
public:
    static void showOnAll(const QString &count); // For the tab bar; others use VLUIUtils::setCartBadge().

    explicit CartBadge(const QString &count = {});

private:
    void show(const QString &count);
};
