#pragma once

#include "core/request/record.h"

// One product of a timed sale.
struct KillOffer {
    TEXT_FIELDS(product_id, product_name, img_url, sale_price, original_price, discount, stock_status, advance_date)
};

enum class SectionType { Unknown = 0, OnSale = 1, NotStarted = 2 }; // As the page says.
enum class SeckillStatus { Empty = 0, NotStarted = 1, OnSale = 2, Over = 3 };

// One time slot: a component of the page, with its products from all pages so far. Times are seconds since 1970.
struct KillsList {
    explicit KillsList(const Value &item = {});

    static qint64 momentOf(qint64 seconds); // Kept in a range where sums and differences are safe.

    void appendKills(const Value &item, int page);
    void didReachPage(int page); // Also if that page lacked this slot.

    // By the page's word and the countdown.
    SeckillStatus status() const;
    qint64 countdownTarget() const; // 0 if the page names no moment.
    void timeArrived(); // The countdown has reached zero: the slot begins, or is over.

    SeckillStatus seckillStatusType(qint64 serverTime) const; // By its dates alone.

    bool hasBanner() const;

    qint64 objectId;
    qint64 page_count;
    Records<KillOffer> kills;
    QString title; // Of the screen.
    QString bannerTitle; // Of its tab.
    QString banner;
    SectionType sectionType = SectionType::Unknown;
    qint64 sectionBeginDate = 0;
    qint64 sectionEndDate = 0;
    bool isAllDataLoaded = false;
    bool isTimeArrived = false;
    bool isKillOver = false;
};

// Takes the components of one page of a reply. The first page brings new slots; later ones only lengthen them.
void mergeKillPage(QList<KillsList> &allData, const Value &ret, int page);
