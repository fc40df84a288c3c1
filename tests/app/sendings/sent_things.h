#pragma once

#include "app/sendings/sending_test.h"

QList<Sent> sentThings();
