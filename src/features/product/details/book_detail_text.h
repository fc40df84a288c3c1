#pragma once

#include <QString>

struct ProductInfoNewV2;

// The publishing information of a book, a recording or a film, with its prices and its rating: a line for each fact.
QString assembleBookDetailString(const ProductInfoNewV2 &product);
