#pragma once

#include "runtime/text/TextFormat.h"

namespace aulivo {
class Node;
}

/// Sizes: views are written in design units, and every size passes through `optimizeSize`. The factor is chosen once,
/// by the class of the device and its density.
namespace aulivo::QZMobileUtil {

inline constexpr double SCALE_87 = 0.875;    ///< phones
inline constexpr double SCALE_100 = 1;       ///< desktops and tablets
inline constexpr double SCALE_131 = 1.3125;  ///< phones from SMARTPHONE_FIRST_DPI
inline constexpr double SCALE_175 = 1.75;    ///< phones from SMARTPHONE_SECOND_DPI
inline constexpr double SCALE_200 = 2;       ///< tablets from TABLET_FIRST_DPI
inline constexpr double SCALE_262 = 2.625;   ///< phones from SMARTPHONE_THIRD_DPI
inline constexpr int TABLET_FIRST_DPI = 260;
inline constexpr int SMARTPHONE_FIRST_DPI = 240;
inline constexpr int SMARTPHONE_SECOND_DPI = 320;
inline constexpr int SMARTPHONE_THIRD_DPI = 480;

[[nodiscard]] double getOptimizeScale();
void setOptimizeScale(double value);  ///< 0: chosen anew at the next request
[[nodiscard]] double optimizeSize(double value, bool round = true);

// The fonts of all texts, set once the language is known
extern QString DEFAULT_FONT;
extern bool DEFAULT_EMBED_FONTS;
inline constexpr double DEFAULT_FONT_SIZE = 18;
[[nodiscard]] TextFormat createTextFormat(TextFormat format = {});
[[nodiscard]] TextFormat createBoldTextFormat(TextFormat format = {});
[[nodiscard]] TextFormat boldText(double designSize, QRgb colour = 0x000000,
                                  TextFormat::Align align = TextFormat::Align::Left);

// Nobody asks for these yet
[[nodiscard]] QString getRuntimeType();  ///< a QZRuntimeType
std::shared_ptr<Node> cacheAsBitmapInjection(const std::shared_ptr<Node>& target);
/// The node and all around it, outermost first: "<class(name)><class(name)>".
[[nodiscard]] QString getDisplayListPath(const Node* target);

}  // namespace aulivo::QZMobileUtil
