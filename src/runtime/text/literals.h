#pragma once

#include <QString>

// Every source may write u"text"_s: the build includes this file everywhere.
using namespace Qt::StringLiterals;
