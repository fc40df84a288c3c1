#pragma once

#include "features/sales/timed/kills_list.h"
#include "kit/labels/lined_labels.h"
#include "ui/tables/table_cell.h"
#include "ui/views/image_view.h"

// What both rows of a timed sale show. Each places these parts in its own way.
class KillOfferCell : public ui::TableCell {
protected:
    KillOfferCell();

    enum class Missing { AsZero, LeftOut };
    void showOffer(const KillOffer &offer, Missing missing);

    const Ref<ui::ImageView> cover_ = make<ui::ImageView>();
    const Ref<ui::Label> title_;
    const Ref<ui::Label> killPrice_;
    const Ref<StrikeThroughLabel> originalPrice_;
    const Ref<ui::ImageView> badge_ = make<ui::ImageView>(QRectF(0, 0, 41, 15), "seckill_discount_bg");
    const Ref<ui::Label> discount_;
    const Ref<ui::Label> killLabel_; // Looks like a button, but the whole row takes the tap.
};

// The large one, with a ribbon.
class KillCell : public KillOfferCell {
public:
    static constexpr double Height = 160;

    KillCell();
    void refreshKillWithData(const KillsList &slot, int cellIndex);

private:
    const Ref<ui::ImageView> cornerRibbon_ = make<ui::ImageView>(QRectF(10, 17, 55, 27));
};

// The small one, whose button says how the slot stands.
class SeckillCell : public KillOfferCell {
public:
    static constexpr double Height = 110;

    SeckillCell();
    void refreshkillWithData(const KillsList &slot, int cellIndex, SeckillStatus status);
};

class KillBannerCell : public ui::TableCell {
public:
    static constexpr double Height = 110;

    KillBannerCell();
    void show(const QString &url);

private:
    const Ref<ui::ImageView> picture_ = make<ui::ImageView>(QRectF(0, 0, 320, Height));
};

namespace ui {
class Spinner;
}

// The last row of a slot.
class KillMoreCell : public ui::TableCell {
public:
    static constexpr double Height = 25;
    enum class State { Loading, Waiting, AllLoaded };

    KillMoreCell();
    ~KillMoreCell() override;
    void show(State state);

private:
    const Ref<ui::Label> text_;
    const Ref<ui::Spinner> spinner_;
};
