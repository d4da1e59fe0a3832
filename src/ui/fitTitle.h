#pragma once

#include <QRectF>

namespace aulivo {

class QZLabel;

/// Puts a title into the middle of its bar, or as near to it as the room from one x to another lets it; smaller where
/// it needs more than that.
void fitTitle(QZLabel& title, const QRectF& bar, double from, double to);

}  // namespace aulivo
