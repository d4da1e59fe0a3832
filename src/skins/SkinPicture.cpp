/*
 * Holds the table of all pictures the skins are made from and finds its entries by name. A row is
 * a description, not pixels: its family leads to the style with shape and colours, its size sets
 * the proportions, and its texts name the signs and the caption. SkinConst::find() asks for a
 * picture by name, SkinImage keeps the address of the entry together with a look, and PictureNode
 * reads the entry each time it paints. The table is constant and lasts as long as the program,
 * which is what lets these classes hold on to entries without owning them.
 */
#include "skins/SkinPicture.h"

#include <QHash>

#include "runtime/object/Error.h"

namespace aulivo {
namespace {

using enum PictureFamily;

// A row gives name, family, width and height in design units, then sign, sign when selected, and
// caption. The texts go by position, so a row with a caption alone writes "" for both signs. Width
// and height must be above zero, as PictureNode divides by them. Signs are read as Latin-1 and
// have to be names the sign font knows; captions are read as UTF-8, which "×1.5" needs, and are
// looked up for the locale. A selected look without a second sign keeps the first: "TabChat" shows
// "chat" in both cases, while "CheckBox" changes to "check_box".
constexpr SkinPicture pictures[] = {
    // Everywhere
    {u"Spinner", Spinner, 64, 64},
    {u"TextInput", Field, 200, 40},
    {u"CheckBox", Mark, 44, 44, "check_box_outline_blank", "check_box"},
    {u"RadioButton", Mark, 32, 32, "radio_button_unchecked", "radio_button_checked"},
    {u"ToggleSwitch", Switch, 76, 38},
    {u"NoticeWindow", Note, 300, 60},
    {u"AulivoWindow", Window, 600, 400},
    {u"AulivoWindowGray", GreyWindow, 600, 400},
    {u"WindowTitleBar", TitleBar, 600, 40},
    {u"WindowTitleBarLine", Line, 600, 1},
    {u"OKButton", BarWord, 76, 33, "check"},
    {u"SettingButton", Round, 50, 50, "settings"},
    {u"CheckResultIcon", Sign, 88, 88, "network_check"},
    {u"AccessError", AlarmSign, 96, 96, "error_outline"},

    // Lists and sections
    {u"LiveIcon", AlarmSign, 28, 28, "live_tv"},
    {u"OndemandIcon", Sign, 28, 28, "ondemand_video"},
    {u"DocumentIcon", GoodSign, 28, 28, "description"},
    {u"ViewingButton", Word, 64, 46, "play_arrow"},
    {u"DetailViewingButton", Word, 120, 50, "play_arrow"},
    {u"ExternalViewingButton", QuietWord, 64, 46, "open_in_new"},
    {u"DetailExternalViewingButton", QuietWord, 120, 50, "open_in_new"},
    {u"ReloadIconButton", Sign, 44, 44, "refresh"},
    {u"ListBgDefault", Row, 400, 65},
    {u"ListBgSelected", MarkedRow, 400, 65},
    {u"ContentHeaderUp", Row, 400, 44},
    {u"ContentHeaderSelected", ChosenRow, 400, 44},
    {u"ContentHeaderIcon", Sign, 28, 28, "keyboard_arrow_right", "keyboard_arrow_down"},

    // A live seminar
    {u"InfoButton", Round, 50, 50, "info_outline"},
    {u"ReloadButton", Round, 50, 50, "refresh"},
    {u"LayoutSwitchingButton", Round, 50, 50, "view_quilt"},
    {u"QuestionnaireButton", Round, 50, 50, "poll"},
    {u"MicCameraSettingButton", Round, 50, 50, "perm_camera_mic"},
    {u"AudienceRemarkRequestButton", Round, 50, 50, "pan_tool"},
    {u"AudienceRemarkRequestCancelButton", RoundOff, 50, 50, "pan_tool"},
    {u"CameraMuteOnButton", RoundOff, 50, 50, "videocam_off"},
    {u"CameraMuteOffButton", Round, 50, 50, "videocam"},
    {u"MicMuteOnButton", RoundOff, 50, 50, "volume_off"},
    {u"MicMuteOffButton", Round, 50, 50, "volume_up"},
    {u"ParticipationMicMuteOnButton", RoundOff, 50, 50, "mic_off"},
    {u"ParticipationMicMuteOffButton", Round, 50, 50, "mic"},
    {u"WbSyncButton", Round, 50, 50, "sync"},
    {u"WbUnsyncButton", RoundOff, 50, 50, "sync_disabled"},
    {u"WbBackButton", Round, 50, 50, "arrow_back"},
    {u"WbNextButton", Round, 50, 50, "arrow_forward"},
    {u"FingerToolOthers", Pointer, 32, 32},
    {u"Humanoid", Humanoid, 160, 160, "person"},
    {u"VideoMute", PaleSign, 80, 80, "videocam_off"},
    {u"AudioOff", PaleSign, 32, 32, "volume_off"},
    {u"VideoOff", PaleSign, 32, 32, "videocam_off"},
    {u"Countdown", Countdown, 160, 160},
    {u"ChatInputButton", Word, 62, 46, "edit"},
    {u"ChatHistoryButton", QuietWord, 62, 46, "history"},
    {u"ChatBackGround", PaleSign, 200, 200, "chat"},
    {u"TabChat", Tab, 90, 44, "chat"},
    {u"TabOutline", Tab, 90, 44, "subject"},
    {u"IconEnqueteQuestion", Sign, 44, 44, "help"},
    {u"Questionnaire01Button", Answer, 76, 60, "", "", "1"},
    {u"Questionnaire02Button", Answer, 76, 60, "", "", "2"},
    {u"Questionnaire03Button", Answer, 76, 60, "", "", "3"},
    {u"Questionnaire04Button", Answer, 76, 60, "", "", "4"},
    {u"Questionnaire05Button", Answer, 76, 60, "", "", "5"},
    {u"Questionnaire06Button", Answer, 76, 60, "", "", "6"},
    {u"Questionnaire07Button", Answer, 76, 60, "", "", "7"},
    {u"Questionnaire08Button", Answer, 76, 60, "", "", "8"},
    {u"Questionnaire09Button", Answer, 76, 60, "", "", "9"},
    {u"Questionnaire10Button", Answer, 76, 60, "", "", "10"},
    {u"Questionnaire11Button", Answer, 76, 60, "", "", "11"},
    {u"Questionnaire12Button", Answer, 76, 60, "", "", "12"},
    {u"QuestionnaireYESButton", Answer, 76, 60, "", "", "YES"},
    {u"QuestionnaireNOButton", Answer, 76, 60, "", "", "NO"},
    {u"MicVolume", Fill, 320, 28},
    {u"MicVolumeBg", Track, 320, 28},
    {u"MicVolumeKnob", Knob, 28, 28},
    {u"ExternalLinkButton", Word, 160, 56, "open_in_new"},
    {u"DetailReturnListButton", Word, 160, 56, "home"},

    // Recordings, documents and web pages
    {u"Play", BarSign, 62, 62, "play_arrow"},
    {u"Pause", BarSign, 62, 62, "pause"},
    {u"Prev", BarSign, 62, 62, "skip_previous"},
    {u"List", BarSign, 62, 62, "format_list_bulleted"},
    {u"VideoScrollBar", Fill, 200, 14},
    {u"VideoScrollBarBack", Track, 200, 14},
    {u"VideoScrollKnob", Knob, 28, 28},
    {u"ChapterListIcon", PaleSign, 24, 24, "bookmark"},
    {u"NormalPlayButton", Chip, 63, 33, "", "", "×1.0"},
    {u"OneandhalfPlayButton", Chip, 63, 33, "", "", "×1.5"},
    {u"DoublePlayButton", Chip, 63, 33, "", "", "×2.0"},
    {u"CameraButton", Round, 50, 50, "videocam"},
    {u"MicButton", Round, 50, 50, "volume_up"},
    {u"Abr1080pButton", Chip, 80, 44, "", "", "1080p"},
    {u"Abr720pButton", Chip, 80, 44, "", "", "720p"},
    {u"Abr480pButton", Chip, 80, 44, "", "", "480p"},
    {u"Abr360pButton", Chip, 80, 44, "", "", "360p"},
    {u"Abr240pButton", Chip, 80, 44, "", "", "240p"},
    {u"DocumentBackButton", Round, 56, 56, "arrow_back"},
    {u"DocumentNextButton", Round, 56, 56, "arrow_forward"},
    {u"BrowserBackButton", BarSign, 44, 44, "arrow_back"},
    {u"BrowserNextButton", BarSign, 44, 44, "arrow_forward"},
    {u"BrowserReloadButton", BarSign, 44, 44, "refresh"},
    {u"BrowserGoButton", BarSign, 44, 44, "search"},
    {u"VideoOnButton", BarSign, 44, 44, "videocam"},
    {u"VideoOffButton", BarSign, 44, 44, "videocam_off"},

    // With words
    {u"BackButton", QuietWord, 90, 44, "", "", "back"},
    {u"CancelButton", BarWord, 90, 33, "", "", "cancel"},
    {u"CloseButton", BarWord, 90, 33, "", "", "close"},
    {u"CompleteButton", BarWord, 68, 45, "", "", "end"},
    {u"EnterButton", Word, 180, 50, "", "", "enter"},
    {u"Exit2Button", DangerWord, 180, 46, "", "", "leave"},
    {u"FormEnqueteButton", Word, 180, 46, "", "", "send"},
    {u"SendButton", Word, 140, 46, "", "", "send"},
    {u"SkipButton", QuietWord, 110, 44, "", "", "skip"},
    {u"MenuCheckButton", Tile, 240, 240, "network_check", "", "check"},
    {u"MenuHistoryButton", Tile, 240, 240, "history", "", "history"},
    {u"MenuKeyButton", Tile, 240, 240, "vpn_key", "", "key"},
    {u"MenuContentsButton", Tile, 240, 240, "video_library", "", "contents"},
    {u"MenuCheckButtonSp", SmallTile, 104, 120, "network_check", "", "check"},
    {u"MenuHistoryButtonSp", SmallTile, 104, 120, "history", "", "history"},
    {u"MenuKeyButtonSp", SmallTile, 104, 120, "vpn_key", "", "key"},
    {u"MenuContentsButtonSp", SmallTile, 104, 120, "video_library", "", "contents"},
    {u"StartButton", Word, 220, 50, "", "", "startCheck"},
    {u"InterruptionButton", QuietWord, 240, 46, "", "", "interrupt"},
    {u"ResultButton", QuietWord, 140, 44, "", "", "details"},
    {u"MailButton", Word, 220, 50, "mail_outline", "", "mail"},
    {u"MenuButton", QuietWord, 80, 40, "", "", "menu"},
    {u"PageBackButton", QuietWord, 80, 40, "", "", "back"},
    {u"EndParticipationButton", DangerWord, 200, 46, "mic_off", "", "endSpeaking"},
    {u"FrontCameraButton", RowChoice, 320, 46, "camera_front", "check", "frontCamera"},
    {u"BackCameraButton", RowChoice, 320, 46, "camera_rear", "check", "backCamera"},
    {u"DisableChangeCamera", Cover, 170, 80, "", "", "cameraLocked"},
    {u"DialogYesButton", Word, 150, 46, "", "", "yes"},
    {u"DialogNoButton", QuietWord, 150, 46, "", "", "no"},
    {u"DialogRejectButton", QuietWord, 150, 46, "", "", "decline"},
    {u"DialogParticipateButton", Word, 150, 46, "", "", "participate"},
    {u"VideoOnWords", BarWord, 110, 44, "videocam", "", "on"},
    {u"VideoOffWords", BarWord, 110, 44, "videocam_off", "", "off"},
    {u"AudioOnWords", BarWord, 110, 44, "volume_up", "", "on"},
    {u"AudioOffWords", BarWord, 110, 44, "volume_off", "", "off"},
    {u"AbrAutoButton", Chip, 80, 44, "", "", "auto"},
    {u"AbrOffButton", Chip, 80, 44, "", "", "off"},
    {u"AbrOnButton", Chip, 80, 44, "", "", "on"},
    {u"AbrAuto1080pButton", Chip, 80, 44, "", "", "auto 1080p"},
    {u"AbrAuto720pButton", Chip, 80, 44, "", "", "auto 720p"},
    {u"AbrAuto480pButton", Chip, 80, 44, "", "", "auto 480p"},
    {u"AbrAuto360pButton", Chip, 80, 44, "", "", "auto 360p"},
    {u"AbrAuto240pButton", Chip, 80, 44, "", "", "auto 240p"},
    {u"LoginButton", Word, 200, 46, "", "", "login"},
};

}  // namespace

// Hands out a view of the table in the order of its rows, with nothing copied. The view stays
// valid for the whole run, and so do pointers to its entries.
std::span<const SkinPicture> SkinPicture::all()
{
    return pictures;
}

// Returns the entry itself, not a copy, and callers depend on that: PictureNode keeps a reference
// to it, and SkinImage compares pictures by their address, so two images are equal when they come
// from the same row, look and locale. The name has to match exactly, capitals included. A skin
// named "PlaySkin" whose row gives no picture name arrives here as "Play" and gets the row of 62
// by 62 with the sign "play_arrow".
const SkinPicture& SkinPicture::find(QStringView name)
{
    // Built at the first call and kept, so later calls cost one hash lookup instead of a walk
    // through the table. The keys are views of the names in the table and the values point at its
    // rows; both hold because the table outlasts the index.
    static const auto byName = [] {
        QHash<QStringView, const SkinPicture*> found;
        // Names have to be unique: a second row with the same name would replace the first in the
        // index, though all() would still show both.
        for (const SkinPicture& picture : pictures)
            found.insert(picture.name, &picture);
        return found;
    }();
    // For a name that is not in the index, value() gives a null pointer.
    if (const auto* picture = byName.value(name))
        return *picture;
    // An unknown picture has no substitute to return by reference, so it ends in an exception.
    // SkinConst::find() lets it pass through: there an unknown skin gives an empty result, but a
    // skin whose picture is missing from this table throws.
    throw Error(QStringLiteral("There is no picture %1").arg(name));
}

}  // namespace aulivo
