#pragma once

#include "core/images/image_view.h"
#include "services/content/cms_components.h"
#include "services/wallet/yuanbao_records.h"
#include "ui/tables/table_cell.h"
#include "ui/views/label.h"

// Rows for lists of what yuanbao can buy. Only the first two have a screen so far.

class SuperItemCell : public ui::TableCell {
public:
    static constexpr double Height = 232;

    SuperItemCell();
    void show(const SuperItemInfo &item);

private:
    VLImageView &picture_;
    ui::ImageView &soldOutMark_;
    ui::Label &name_;
    ui::Label &marketPrice_;
    ui::Label &discount_;
    ui::ImageView &badge_;
    ui::Label &price_;
};

class YuanbaoProductCell : public ui::TableCell {
public:
    static constexpr double Height = 88;

    YuanbaoProductCell();
    void updateProduct(const ProductInfoNewV2 &product);

private:
    VLImageView &productImageView_;
    ui::Label &labelName_;
    ui::Label &labelPrice_;
};

class YuanbaoCateCell : public ui::TableCell {
public:
    YuanbaoCateCell();
};

class YuanbaoSubCateCell : public ui::TableCell {
public:
    YuanbaoSubCateCell();
    void loadModel(const VLYuanbaoCategoryModel &category) { subLabel_.setText(category.category_name); } // Spare.
    void setHighlighted(bool highlighted) override;

private:
    ui::Label &subLabel_;
};

// A coupon's banner with its exchange button, above a row of its products.
class WelfareViewPromotionCell : public ui::TableCell {
public:
    struct Host {
        Action<const QString & /*apply id*/> productListPressed, exchangeButtonPressed;
        Action<const QString & /*product id*/> productButtonPressed;
    };

    void updateWith(const Section93 &section, const Host &host);

private:
    void addPicture(QRectF frame, const QString &address, const Action<const QString &> &tapped, const QString &id);
};
