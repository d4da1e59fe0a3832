/*
 * Checks how the settings records are filled from the reply to a login: conversions, defaults,
 * limits and derived values. A record is created from a reply and then read through its
 * getInstance or through the static getters of the nested configurations. Since these are shared
 * by the whole process, a test creates its own record before it reads. LiveDefine is replaced at
 * each login, while DocumentDefine stays one object that is filled again.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "core/NotificationCenter.h"
#include "data/SeminarSDKNotificationNames.h"
#include "data/recording/OndemandRecDataConfiguration.h"
#include "data/recording/SpeedPlaybackModel.h"
#include "data/settings/AkamaiConfiguration.h"
#include "data/settings/DocumentDefine.h"
#include "data/settings/LiveDefine.h"
#include "data/settings/OndemandDefine.h"
#include "data/sharing/Skiro3Configuration.h"

namespace aulivo {
namespace {

/// The live record for a result with one key.
std::shared_ptr<LiveDefine> live(const char* key, const Value& value)
{
    // Replaces the current record, so what an earlier call had set is gone and the other settings
    // are as if the server hadn't sent them.
    LiveDefine::createWithObject(Value::record({{key, value}}));
    return LiveDefine::getInstance();
}

TEST(SeminarDefine, readsTextsNumbersAndFlags)
{
    // The number 0 counts as no title, while 7 becomes the text "7".
    EXPECT_EQ(live("title", 0)->seminarTitle(), u""_s);
    EXPECT_EQ(live("title", 7)->seminarTitle(), u"7"_s);
    // Texts are read as numbers, hexadecimal ones too: "0x10" is 16 and an empty text is 0. What
    // is no number becomes NaN, which equals nothing, not even itself, and so needs isnan.
    EXPECT_EQ(live("hostMaxLength", "0x10")->hostCapacity(), 16);
    EXPECT_EQ(live("hostMaxLength", "")->hostCapacity(), 0);
    EXPECT_TRUE(std::isnan(live("hostMaxLength", "abc")->hostCapacity()));

    // A flag is on if its value equals 1 as a number. So true and "1" count, but the word "true"
    // doesn't.
    const std::pair<Value, bool> flags[] = {{"1", true},     {1, true},  {true, true}, {"0", false},
                                            {"true", false}, {0, false}, {{}, false}};
    for (const auto& [value, expected] : flags)
        EXPECT_EQ(live("sharingOption", value)->optionSharing(), expected) << value.toText().toStdString();

    // A missing, zero, negative or unreadable length falls back to 32; 12 is taken as it is.
    const std::pair<Value, double> lengths[] = {{{}, 32}, {"0", 32}, {-5, 32}, {"abc", 32}, {"12", 12}};
    for (const auto& [value, expected] : lengths)
        EXPECT_EQ(live("userNameMaxLength", value)->userNameMaxLength(), expected);
}

TEST(LiveDefine, holdsThePictureBackForAMinuteAtMost)
{
    // Seconds are kept between 0 and 60: 2.5 stays, 1,000,000 and 1e300 become 60, and -5 becomes
    // 0. What is no number counts as 0, too.
    const std::pair<Value, double> times[] = {{2, 2},      {"2.5", 2.5}, {{}, 0},   {1'000'000, 60},
                                              {1e300, 60}, {-5, 0},      {"abc", 0}};
    for (const auto& [value, seconds] : times) {
        EXPECT_EQ(live("additionalBufferTime", value)->additionalBufferTime(), seconds) << value.toText().toStdString();
        EXPECT_EQ(live("defaultBufferTime", value)->defaultBufferTime(), seconds) << value.toText().toStdString();
    }
}

TEST(SeminarDefine, handsOutListsOfTheReadersOwn)
{
    EXPECT_TRUE(live("bannerUrl", {})->bannerImageURL().isNothing());
    EXPECT_FALSE(live("bannerUrl", {})->hasbannerImageURL());
    // An empty list counts as having banners; only a missing value doesn't.
    EXPECT_TRUE(live("bannerUrl", Value::list())->hasbannerImageURL());
    // A single text is wrapped in a list of one.
    EXPECT_EQ(live("bannerUrl", "x")->bannerImageURL()[0].toText(), u"x"_s);

    const auto define = live("bannerUrl", Value::list({"x"}));
    // Appends to the list handed out, which is the caller's own, so the record still holds one
    // entry.
    define->bannerImageURL().append("y");
    EXPECT_EQ(define->bannerImageURL().size(), 1);
}

TEST(LiveDefine, isReplacedByEachLogin)
{
    QString order;
    const auto observer = make<Object>();
    const auto note = [&](QChar letter) {
        return NotificationCenter::Handler(observer.get(), [&order, letter](const Notification&) {
            order += letter;
            // A plus means that a live record was in place when the notification came, a minus
            // that there was none.
            order += LiveDefine::initialized() ? u'+' : u'-';
        });
    };
    const auto center = NotificationCenter::getDefaultCenter();
    center->addObserver(note(u'a'), SeminarSDKNotificationNames::nAkamaiConfigurationDidSet);
    center->addObserver(note(u'l'), SeminarSDKNotificationNames::nDidLiveDefineInitialize);

    // The mark of a rehearsal is found in the middle of the id, too.
    const auto first = live("seminarId", "a_rehearsal_1");
    first->playerVersion = "1.0";
    EXPECT_TRUE(first->isRehearsal());
    const auto second = live("seminarId", "b");
    EXPECT_NE(first, second);
    // The old record loses what the server sent once a new one takes over, but keeps the
    // playerVersion that was set by hand. Whoever holds on to it can't read the new seminar from
    // it.
    EXPECT_EQ(first->seminarId(), u""_s);
    EXPECT_EQ(first->playerVersion, u"1.0"_s);
    // Each login tells of the Akamai settings before the record is in place and of the record
    // afterwards. The second login gives "a-" again, so the first record has been withdrawn by
    // then.
    EXPECT_EQ(order, u"a-l+a-l+"_s);
}

TEST(LiveDefine, recordsNoRehearsals)
{
    const auto recording = [](const char* id) {
        // Automatic recording is switched on in both replies, so only the id can make the
        // difference.
        LiveDefine::createWithObject(Value::record({{"seminarId", id}, {"autoRecOption", "1"}}));
        return LiveDefine::getInstance()->optionAutoRecording();
    };
    EXPECT_TRUE(recording("s1"));
    EXPECT_FALSE(recording("s1_rehearsal"));
}

TEST(LiveDefine, fillsItsNestedSettings)
{
    // The height is read from the key "captureHeigth", spelled like that; the 1 under the usual
    // spelling is ignored. A text in place of the list of bitrates gives an empty list.
    LiveDefine::createWithObject(Value::record(
        {{"akamaiConfig", Value::record({{"highBitrateStreamName", "h"},
                                         {"lowBitrateStreamName", "l"},
                                         {"transcoderStreamName", "t"},
                                         {"x", 1}})},
         {"sharingConfig",
          Value::record(
              {{"captureWidth", "640"}, {"captureHeigth", 480}, {"captureHeight", 1}, {"bitrateAsset", "no list"}})}}));
    // The low bitrate comes first, although the reply names the high one before it.
    EXPECT_EQ(AkamaiConfiguration::multiBitrateStreamNames(), QStringList({"l", "h"}));
    EXPECT_TRUE(AkamaiConfiguration::transcoderStreamNames().isEmpty());
    EXPECT_EQ(Skiro3Configuration::captureWidth(), 640);
    EXPECT_EQ(Skiro3Configuration::captureHeight(), 480);
    EXPECT_EQ(Skiro3Configuration::bitrateAsset().size(), 0);

    // A login without nested settings has to empty them, or values of the last seminar would stay
    // in these shared configurations.
    live("title", "another");
    EXPECT_EQ(Skiro3Configuration::captureWidth(), 0);
    EXPECT_TRUE(AkamaiConfiguration::multiBitrateStreamNames().isEmpty());
}

TEST(OndemandDefine, derivesResolutionAndInstance)
{
    // The number 0 and a missing value mean no fixed resolution. A text that is 0 or no number
    // gives 1 instead, so "0" and 0 differ.
    const std::pair<Value, double> resolutions[] = {{{}, 0}, {0, 0}, {"0", 1}, {"abc", 1}, {720, 720}};
    for (const auto& [value, expected] : resolutions) {
        OndemandDefine::createWithObject(Value::record({{"fixedResolution", value}, {"roomId", "r1"}}));
        EXPECT_EQ(OndemandDefine::getInstance()->fixedResolution(), expected);
        EXPECT_EQ(OndemandDefine::getInstance()->centerInstanceName(), u"r1"_s);
    }
}

TEST(OndemandDefine, listsFilesSpeedsAndResolutions)
{
    const auto file = [](const char* name, const char* codec, double resolution) {
        // Name and codec stand both in the record and in its nested list, because the two get
        // different endings below: p.f4v outside and p.mp4 inside.
        return Value::record(
            {{"file", name},
             {"codec", codec},
             {"files", Value::list({Value::record({{"resolution", resolution}, {"file", name}, {"codec", codec}})})}});
    };
    // The null entries are there on purpose. Among the pages one becomes an empty name, so that
    // later pages keep their index; among the speeds it is left out.
    const Value result = Value::record(
        {{"flvPath", Value::record({{"presenter", Value::list({file("p", "h264", 360)})}})},
         {"fsoPath", Value::record({{"video", Value::list({Value::record({{"file", "a/v"}})})},
                                    {"page", Value::list({file("p1", "", 0), nullptr})}})},
         {"speedPlaybackFlvPath",
          Value::list({nullptr, Value::record({{"speed", 1.5}, {"presenter", Value::list({file("q", "", 720)})}})})}});
    OndemandDefine::createWithObject(result);

    EXPECT_EQ(OndemandRecDataConfiguration::presenterStreamDatas()[0].streamName, u"p.f4v"_s);
    EXPECT_EQ(OndemandRecDataConfiguration::presenterStreamDatas()[0].adaptiveBitrateOndemandStreamDatas[0].streamName,
              u"p.mp4"_s);
    EXPECT_EQ(OndemandRecDataConfiguration::videoFsoName(), u"a/v"_s);
    EXPECT_EQ(OndemandRecDataConfiguration::pageFsoNames(), std::vector<QString>({"p1", ""}));
    // Gathered from the normal and the faster recordings together, highest first.
    EXPECT_EQ(OndemandRecDataConfiguration::resolutionArray(), std::vector<double>({720, 360}));
    // Speed 1 is listed although the reply only names 1.5.
    EXPECT_EQ(SpeedPlaybackModel::getInstance()->speedPlaybackTypes(), std::vector<double>({1, 1.5}));
    // Creating the record writes the speed into the flvPath of the reply itself, so the caller's
    // value changes.
    EXPECT_EQ(result["flvPath"]["speed"].toNumber(), 1);
}

TEST(DocumentDefine, isOneRecordAndKnowsBothFormsOfItsHost)
{
    DocumentDefine::createWithObject(Value::record(
        {{"whiteboardFmsAddressList", Value::list({"host1", "host2"})}, {"whiteboardApplicationName", "wb"}}));
    const auto define = DocumentDefine::getInstance();
    define->whiteboardServerProtocol = "rtmp";
    define->whiteboardServerPort = "1935";
    // Built from the first address of the list, with the protocol and port that were set by hand.
    EXPECT_EQ(define->whiteboardServerUrl(), u"rtmp://host1:1935/wb"_s);
    // The second reply gives its host as a single text instead of a list. It fills the same
    // object, so the pointer taken before shows the new host.
    DocumentDefine::createWithObject(Value::record({{"whiteboardFmsAddress", "host3"}}));
    EXPECT_EQ(DocumentDefine::getInstance(), define);
    EXPECT_EQ(define->whiteBoardServerAddress(), u"host3"_s);
}

}  // namespace
}  // namespace aulivo
