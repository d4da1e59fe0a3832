#pragma once

#include <QRgb>

namespace aulivo {

/// What a picture can show about its control.
enum class PictureLook { Up, Down, Focus, Disabled, Selected, SelectedDisabled };

/// The kinds of pictures. All of a kind share shape and colours.
enum class PictureFamily {
    // Buttons
    Word,       // the thing to do
    QuietWord,  // on white bars
    BarWord,    // on dark bars
    DangerWord,
    Tile,  // a large sign above its caption
    SmallTile,
    Round,     // over pictures and video
    RoundOff,  // the same for something that is switched off
    BarSign,   // on dark bars
    Chip,      // a small choice on dark ground
    Answer,
    Tab,
    RowChoice,
    // Signs without a ground
    Sign,
    AlarmSign,
    GoodSign,
    PaleSign,
    Mark,  // check boxes and radio buttons
    Switch,
    // Parts of windows and lists
    Field,
    Window,
    GreyWindow,
    Cover,  // hides a whole control
    Note,
    TitleBar,
    Line,
    Row,
    ChosenRow,
    MarkedRow,  ///< below white text
    // Parts of sliders
    Track,
    Fill,
    Knob,
    // Drawn by hand
    Humanoid,
    Pointer,
    Spinner,
    Countdown,
};

enum class PictureShape { None, Box, Top, Pill, Middle };  // middle: a bar along the middle of the height

/// Colours of one look.
struct PictureTint {
    QRgb plate;
    QRgb border;
    QRgb ink;
};

struct PictureStyle {
    PictureShape shape;
    double corner;       ///< radius, design units
    double signShare;    ///< of the height, or of the width where that is less
    double captionSize;  ///< design units; shrinks where a language needs more room
    PictureTint up;
    PictureTint down;
    PictureTint disabled;
    PictureTint selected;

    [[nodiscard]] static const PictureStyle& of(PictureFamily family);
    [[nodiscard]] const PictureTint& tint(PictureLook look) const;
};

}  // namespace aulivo
