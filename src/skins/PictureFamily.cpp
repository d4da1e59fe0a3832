/*
 * Gives a family of pictures its shape, measures and colours, and picks the colours for a look.
 * of() finds the style in a table built at the first call, and tint() chooses among the four tints
 * inside that style. Both hand out references, not copies; those from of() point into the static
 * table and stay good while the program runs. The colours are taken from the palette, so a change
 * there reaches the families that use them.
 */
#include "skins/PictureFamily.h"

#include <map>

#include "skins/Palette.h"

namespace aulivo {

// The table is built once, even if several threads ask at the same time, and is constant from then
// on.
const PictureStyle& PictureStyle::of(PictureFamily family)
{
    using enum PictureFamily;
    using Shape = PictureShape;
    namespace p = palette;
    // Rows are filled by position, so a change in the order of PictureStyle's members must be
    // followed in each row. A row with one tint, such as Window, leaves the other three at their
    // defaults, and tint() doesn't fall back from them to the filled one. Colours may be
    // translucent: Round begins with veil, 0xB81A1311, whose alpha of 0xB8 is 184 of 255, about 72
    // percent. The order of the rows doesn't matter, but a family listed twice would keep just one
    // of them.
    static const std::map<PictureFamily, PictureStyle> styles = {
        // clang-format off
        {Word,       {Shape::Box, 6, 0.55, 18, {p::accent, p::accentDeep, p::white}, {p::accentDeep, p::ink, p::white}, {p::line, p::line, p::paper}, {p::chosen, p::chosenDeep, p::white}}},
        {QuietWord,  {Shape::Box, 6, 0.55, 15, {p::white, p::line, p::accent}, {p::accentSoft, p::accent, p::accentDeep}, {p::paper, p::lineSoft, p::quiet}, {p::accentSoft, p::accent, p::accentDeep}}},
        {BarWord,    {Shape::Box, 5, 0.55, 15, {p::gleam, p::gleamLine, p::white}, {p::white, p::white, p::ink}, {p::none, p::gleam, p::faint}, {p::white, p::white, p::ink}}},
        {DangerWord, {Shape::Box, 6, 0.55, 18, {p::danger, p::dangerDeep, p::white}, {p::dangerDeep, p::ink, p::white}, {p::line, p::line, p::paper}, {p::danger, p::dangerDeep, p::white}}},
        {Tile,       {Shape::Box, 12, 0.42, 22, {p::white, p::line, p::accent}, {p::accent, p::accentDeep, p::white}, {p::paper, p::lineSoft, p::quiet}, {p::accent, p::accentDeep, p::white}}},
        {SmallTile,  {Shape::Box, 8, 0.46, 13, {p::white, p::line, p::accent}, {p::accent, p::accentDeep, p::white}, {p::paper, p::lineSoft, p::quiet}, {p::accent, p::accentDeep, p::white}}},
        {Round,      {Shape::Pill, 0, 0.54, 16, {p::veil, p::gleamLine, p::white}, {p::accent, p::white, p::white}, {p::veilSoft, p::none, p::faint}, {p::chosen, p::white, p::white}}},
        {RoundOff,   {Shape::Pill, 0, 0.54, 16, {p::danger, p::gleamLine, p::white}, {p::dangerDeep, p::white, p::white}, {p::veilSoft, p::none, p::faint}, {p::danger, p::white, p::white}}},
        {BarSign,    {Shape::Box, 8, 0.66, 16, {p::none, p::none, p::white}, {p::gleam, p::gleamLine, p::white}, {p::none, p::none, p::faint}, {p::gleam, p::gleamLine, p::white}}},
        {Chip,       {Shape::Box, 5, 0.6, 15, {p::none, p::gleamLine, p::white}, {p::gleam, p::white, p::white}, {p::none, p::gleam, p::faint}, {p::chosen, p::chosenDeep, p::white}}},
        {Answer,     {Shape::Box, 8, 0.6, 26, {p::white, p::accent, p::accent}, {p::accent, p::accentDeep, p::white}, {p::page, p::line, p::quiet}, {p::accent, p::accentDeep, p::white}}},
        {Tab,        {Shape::Top, 6, 0.6, 16, {p::lineSoft, p::line, p::textSoft}, {p::accentSoft, p::line, p::accentDeep}, {p::lineSoft, p::line, p::quiet}, {p::white, p::line, p::accent}}},
        {RowChoice,  {Shape::Box, 0, 0.5, 18, {p::white, p::lineSoft, p::text}, {p::accentSoft, p::lineSoft, p::text}, {p::paper, p::lineSoft, p::quiet}, {p::accentSoft, p::lineSoft, p::accentDeep}}},
        {Sign,       {Shape::None, 0, 1, 14, {p::none, p::none, p::accent}, {p::none, p::none, p::accentDeep}, {p::none, p::none, p::quiet}, {p::none, p::none, p::chosen}}},
        {AlarmSign,  {Shape::None, 0, 1, 14, {p::none, p::none, p::danger}, {p::none, p::none, p::dangerDeep}, {p::none, p::none, p::quiet}, {p::none, p::none, p::danger}}},
        {GoodSign,   {Shape::None, 0, 1, 14, {p::none, p::none, p::chosen}, {p::none, p::none, p::chosenDeep}, {p::none, p::none, p::quiet}, {p::none, p::none, p::chosen}}},
        {PaleSign,   {Shape::None, 0, 0.9, 14, {p::none, p::none, p::faint}, {p::none, p::none, p::white}, {p::none, p::none, p::gleam}, {p::none, p::none, p::white}}},
        {Mark,       {Shape::None, 0, 1, 14, {p::none, p::none, p::textSoft}, {p::none, p::none, p::accent}, {p::none, p::none, p::line}, {p::none, p::none, p::accent}}},
        {Switch,     {Shape::Pill, 0, 0, 0, {p::quiet, p::textSoft, p::white}, {p::quiet, p::textSoft, p::white}, {p::lineSoft, p::line, p::paper}, {p::chosen, p::chosenDeep, p::white}}},
        {Field,      {Shape::Box, 4, 0, 0, {p::white, p::quiet, p::text}, {p::white, p::accent, p::text}, {p::page, p::line, p::quiet}, {p::white, p::accent, p::text}}},
        {Window,     {Shape::Box, 6, 0, 0, {p::white, p::ink, p::text}, {}, {}, {}}},
        {GreyWindow, {Shape::Box, 6, 0, 0, {p::page, p::ink, p::text}, {}, {}, {}}},
        {Cover,      {Shape::Box, 0, 0, 0, {p::inkSoft, p::none, p::white}, {}, {}, {}}},
        {Note,       {Shape::Box, 10, 0, 0, {p::paper, p::quiet, p::text}, {}, {}, {}}},
        {TitleBar,   {Shape::Top, 6, 0, 0, {p::ink, p::ink, p::white}, {}, {}, {}}},
        {Line,       {Shape::Box, 0, 0, 0, {p::inkSoft, p::none, p::white}, {}, {}, {}}},
        {Row,        {Shape::Box, 0, 0, 0, {p::paper, p::lineSoft, p::text}, {}, {}, {}}},
        {ChosenRow,  {Shape::Box, 0, 0, 0, {p::accentSoft, p::line, p::text}, {}, {}, {}}},
        {MarkedRow,  {Shape::Box, 0, 0, 0, {p::accent, p::accentDeep, p::white}, {}, {}, {}}},
        {Track,      {Shape::Middle, 0, 0.5, 0, {p::quiet, p::none, p::white}, {}, {}, {}}},
        {Fill,       {Shape::Middle, 0, 0.5, 0, {p::chosen, p::none, p::white}, {}, {}, {}}},
        {Knob,       {Shape::Pill, 0, 0, 0, {p::white, p::quiet, p::text}, {p::accentSoft, p::accent, p::text}, {p::line, p::quiet, p::text}, {p::white, p::quiet, p::text}}},
        {Humanoid,   {Shape::None, 0, 1, 0, {p::none, p::none, p::faint}, {}, {}, {}}},
        {Pointer,    {Shape::None, 0, 1, 0, {p::none, p::white, p::danger}, {}, {}, {}}},
        {Spinner,    {Shape::None, 0, 1, 0, {p::none, p::none, p::chosen}, {}, {}, {}}},
        {Countdown,  {Shape::Pill, 0, 1, 76, {p::veil, p::none, p::white}, {}, {}, {}}},
        // clang-format on
    };
    // at() throws std::out_of_range for a family without a row, so a new member of PictureFamily
    // needs one before its first use.
    return styles.at(family);
}

// The reference points into this style, so it must not outlive the style it was asked of.
const PictureTint& PictureStyle::tint(PictureLook look) const
{
    // Folds the looks into four tints: Focus looks like Down, and SelectedDisabled like Disabled,
    // so a disabled picture doesn't show that it is selected. There is no default label, which
    // lets a compiler warn when a new look has no case.
    switch (look) {
    case PictureLook::Down:
    case PictureLook::Focus: return down;
    case PictureLook::Disabled:
    case PictureLook::SelectedDisabled: return disabled;
    case PictureLook::Selected: return selected;
    case PictureLook::Up: break;
    }
    // Reached by Up, and by a value that has no case, so the method has a tint to return whatever
    // it is given.
    return up;
}

}  // namespace aulivo
