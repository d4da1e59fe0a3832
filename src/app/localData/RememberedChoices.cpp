/*
 * Remembers the user's devices, login name and resume positions in a key-value store. All access
 * goes through read and write, which open the store when it is first needed and share it, with the
 * error log, in one SeminarInfo. When opening fails, the error is reported, a read finds a missing
 * value and a write is dropped. setErrorLog should come before the first access, or an early
 * failure goes to the debug trace instead.
 */
#include "app/localData/RememberedChoices.h"

#include "core/DebugTrace.h"
#include "data/LastLoginInformationUtils.h"
#include "data/LiveClientEventNames.h"
#include "data/recording/OndemandResumePlayUtil.h"
#include "runtime/object/Error.h"
#include "runtime/object/Singletons.h"
#include "runtime/store/KeyValueStore.h"

namespace aulivo::RememberedChoices {
namespace {

// These are the keys in the store. Renaming one makes the value stored under the old name
// unreachable.
const QString CAMERA_NAME = QStringLiteral("CAMERA_NAME");
const QString MICROPHONE_NAME = QStringLiteral("MICROPHONE_NAME");
const QString MICROPHONE_GAIN = QStringLiteral("MICROPHONE_GAIN");
const QString CAMERA_ASPECT_WIDE = QStringLiteral("CAMERA_ASPECT_WIDE");
const QString LAST_LOGIN_NAME = QStringLiteral("LAST_LOGIN_NAME");
const QString OTHER_LIST = QStringLiteral("OTHER_LIST");

struct SeminarInfo {
    std::optional<KeyValueStore> store;  // opened by the first access that succeeds
    ErrorLog log;
};

// Everything here shares this one instance, so the store is opened once and a new log applies to
// all later errors.
SeminarInfo& seminarInfo()
{
    return *Singletons::get<SeminarInfo>([] { return std::make_shared<SeminarInfo>(); });
}

void report(const Error& error)
{
    const QString& message = LiveClientEventNames::LOCAL_SHARED_OBJECT_ERROR;
    if (const auto& log = seminarInfo().log)
        log(message, error.message());
    else
        DebugTrace::sendLog(message + error.message());
}

// After a failure the optional stays empty, so the next access tries again, and may report again.
// The pointer belongs to SeminarInfo and callers must not delete it.
KeyValueStore* openStore()
{
    auto& store = seminarInfo().store;
    try {
        if (!store)
            store.emplace(QStringLiteral("SeminarInfo"));
    } catch (const Error& error) {
        report(error);
    }
    return store ? &*store : nullptr;
}

Value read(const QString& key)
{
    const auto* store = openStore();
    return store ? store->value(key) : Value();
}

void write(const QString& key, const Value& value)
{
    auto* store = openStore();
    if (!store)
        return;
    // A choice that cannot be stored is reported and then forgotten, so the setters do not throw
    // Error for it.
    try {
        store->set(key, value);
    } catch (const Error& error) {
        report(error);
    }
}

// A value of another type counts as not stored. An empty text does count, and is returned as such.
std::optional<QString> readText(const QString& key)
{
    const Value value = read(key);
    return value.isText() ? std::optional(value.toText()) : std::nullopt;
}

}  // namespace

void setErrorLog(ErrorLog log)
{
    seminarInfo().log = std::move(log);
}

std::optional<QString> cameraName()
{
    return readText(CAMERA_NAME);
}

void setCameraName(const QString& name)
{
    write(CAMERA_NAME, name);
}

std::optional<QString> microphoneName()
{
    return readText(MICROPHONE_NAME);
}

void setMicrophoneName(const QString& name)
{
    write(MICROPHONE_NAME, name);
}

// Three cases: nothing stored gives -1, a stored 0.5 gives 0.5, and a value that is no number
// gives 0. Callers have to treat -1 as "not set" and not as a gain.
double microphoneGain()
{
    constexpr double unset = -1;
    const Value gain = read(MICROPHONE_GAIN);
    if (gain.isMissing())
        return unset;
    return gain.isNumber() ? gain.toNumber() : 0;
}

void setMicrophoneGain(double gain)
{
    write(MICROPHONE_GAIN, gain);
}

bool cameraAspectWide()
{
    // Compared with true instead of converted, so a value that was never stored reads as false.
    return read(CAMERA_ASPECT_WIDE) == true;
}

void setCameraAspectWide(bool isWide)
{
    write(CAMERA_ASPECT_WIDE, isWide);
}

std::optional<QString> lastLoginName()
{
    // The stored form belongs to LastLoginInformationUtils, so reading and writing have to use its
    // matching pair of functions.
    return LastLoginInformationUtils::getLoginName(read(LAST_LOGIN_NAME));
}

void setLastLoginName(const QString& name)
{
    write(LAST_LOGIN_NAME, LastLoginInformationUtils::getSaveData(name));
}

OndemandStartPositionData getResumePlayData(const QString& publicKey)
{
    return OndemandResumePlayUtil::getResumeDataFromPublicKey(read(OTHER_LIST), publicKey);
}

void setResumePlayTime(const QString& publicKey, int sceneIndex, int secTime)
{
    // All recordings share one key, so the present list is read and handed in with the new entry,
    // and the result replaces the whole list.
    write(OTHER_LIST, OndemandResumePlayUtil::getSaveData(read(OTHER_LIST), publicKey, sceneIndex, secTime));
}

}  // namespace aulivo::RememberedChoices
