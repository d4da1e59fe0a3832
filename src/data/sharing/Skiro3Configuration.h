/*
 * Holds one process-wide record of capture and encoding values behind static getters and setters,
 * all of which go through fields(). A login replaces the contents through create(), and setters
 * then change single values in the same record until the next one.
 */
#pragma once

#include "runtime/value/Value.h"

namespace aulivo {

/// How the live seminar wants a desktop to be captured and encoded for sharing. One record for the process, refilled by
/// each live login. Nobody asks it yet.
class Skiro3Configuration final : public Object {
public:
    // Puts the defaults back first, so nothing from an earlier login survives. Keys without a
    // default are skipped, and a value that is no list leaves a list field empty.
    static void create(const Value& data);

    [[nodiscard]] static Value captureSizeAsset() { return field("captureSizeAsset"); }
    [[nodiscard]] static double captureWidth() { return field("captureWidth").toNumber(); }
    // The key's spelling must match the one in the defaults and in the setter.
    [[nodiscard]] static double captureHeight() { return field("captureHeigth").toNumber(); }
    [[nodiscard]] static double screenWidth() { return field("screenWidth").toNumber(); }
    [[nodiscard]] static double screenHeight() { return field("screenHeigth").toNumber(); }
    // Kept as a number, as its default is 0; the getter turns it into a flag.
    [[nodiscard]] static bool isFullScreen() { return field("captureFullScreen").truth(); }
    [[nodiscard]] static double framerate() { return field("frameRate").toNumber(); }
    [[nodiscard]] static Value framerateAsset() { return field("frameRateAsset"); }
    [[nodiscard]] static double bitrate() { return field("bitrate").toNumber(); }
    [[nodiscard]] static Value bitrateAsset() { return field("bitrateAsset"); }
    [[nodiscard]] static bool useAsMultiCamera() { return field("useAsMultiCamera").truth(); }
    [[nodiscard]] static double maximumCaptureWidth() { return field("maxCaptureWidth").toNumber(); }
    [[nodiscard]] static double maximumCaptureHeight() { return field("maxCaptureHeight").toNumber(); }

    // Until the next login
    static void setCaptureWidth(double width) { setField("captureWidth", width); }
    static void setCaptureHeight(double height) { setField("captureHeigth", height); }
    static void setScreenWidth(double width) { setField("screenWidth", width); }
    static void setScreenHeight(double height) { setField("screenHeigth", height); }
    static void setFramerate(double rate) { setField("frameRate", rate); }
    static void setBitrate(double bitrate) { setField("bitrate", bitrate); }
    static void setUseAsMultiCamera(bool use) { setField("useAsMultiCamera", use); }

private:
    static Value& fields();
    [[nodiscard]] static Value field(const char* key) { return fields()[key]; }
    // Stores the value as it is, without the key check and conversion of create(), so callers must
    // pass a known key and the right kind.
    static void setField(const char* key, const Value& value) { fields().set(QString::fromLatin1(key), value); }

    Value _fields = Value::record();
};

}  // namespace aulivo
