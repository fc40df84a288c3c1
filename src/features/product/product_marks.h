#pragma once

#include "ui/views/label.h"

struct CommonStar;

int shownFullStars(const CommonStar &stars); // What nobody has rated has five.

// A product's place in a rank list, for the corner of its picture.
class RankBadge : public ui::Label {
public:
    RankBadge();
    void setRank(int rank);
};
