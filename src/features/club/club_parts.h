#pragma once

#include "ui/controls/button.h"
#include "ui/tables/table_view.h"

// Small parts that the club's screens share.
namespace Club {

inline constexpr double Width = 320;
inline constexpr double PanelWidth = 270; // Of what slides in from the right.
inline constexpr int PageSize = 10;

// Unlike the kit's, this table has no lines and leaves the tab bar where it is.
void fillWithTable(ui::View &host, const Ref<ui::TableView> &table, Weak<ui::TableDataSource> source);

void addArrow(ui::View &host, QPointF centre);
void addPanelHeader(ui::View &panel, const QString &title, double closeLeft); // Its cross closes the slide layer.
Ref<ui::Button> orangeButton(QRectF frame, const QString &title);

QString wholeYuan(const QString &amount); // "20" of "20.00"
void openProduct(const QString &productId);
void openLink(const QString &link); // One that the server has put on a page of the club.

}
