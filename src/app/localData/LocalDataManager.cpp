/*
 * Adds to the manager what depends on the current content and on the accessor class. The calls
 * take the gateway from the model locator and the public key from the settings of the current
 * recording or document, then go through ask, which turns a DatabaseError into a log line and a
 * default answer. The Error for a content that was never opened is thrown while the arguments are
 * worked out, before ask is entered, and so reaches the caller.
 */
#include "app/localData/LocalDataManager.h"

#include "app/MainModelLocator.h"
#include "core/DebugTrace.h"
#include "data/settings/DocumentDefine.h"
#include "data/settings/OndemandDefine.h"
#include "runtime/object/Error.h"
#include "runtime/object/Singletons.h"
#include "runtime/value/Numbers.h"

namespace aulivo {
namespace {

// Kept apart from the manager, so that the class can be set before the manager exists. The
// function starts out empty, which initialize checks.
LocalDataManager::AccessorClass& accessorClass()
{
    return *Singletons::get<LocalDataManager::AccessorClass>(
        [] { return std::make_shared<LocalDataManager::AccessorClass>(); });
}

// Read anew for each call, since the gateway is half of what identifies a row.
QString currentGateway()
{
    return MainModelLocator::getInstance()->amfURL;
}

/// The settings of the content that was logged in to last.
template <class Define>
std::shared_ptr<Define> current()
{
    auto define = Define::getInstance();
    if (!define)
        throw Error(u"No recording or document was opened yet."_s);
    return define;
}

}  // namespace

// Only creates the accessor; its init is a separate call on the manager.
void LocalDataManager::initialize()
{
    if (!accessorClass())
        throw Error(u"The local data have no accessor class."_s);
    // The first pair of parentheses fetches the stored function, the second calls it to create the
    // accessor.
    _accessor = accessorClass()();
}

void LocalDataManager::setLocalDataAccessorClass(AccessorClass newClass)
{
    // A manager that is already initialized keeps the accessor it has, as the class is only
    // consulted in initialize.
    if (newClass)
        accessorClass() = std::move(newClass);
}

void LocalDataManager::updateOndemandByDefineData()
{
    const auto define = current<OndemandDefine>();
    // No last play date is passed, and updateContent would not write one: playing is recorded
    // separately by updateLastPlayDateOndemand.
    updateOndemand(*make<localData::OndemandData>(define->ondemandTitle(), define->description(), define->publicKey(),
                                                  currentGateway(), numbers::toInt32(define->totalDuration()),
                                                  std::nullopt, numbers::toInt32(define->isHistory())));
}

void LocalDataManager::updateLastPlayDateOndemand()
{
    ask(&Store::updateLastPlayTimeOndemand, currentGateway(), current<OndemandDefine>()->publicKey());
}

std::optional<Date> LocalDataManager::getLastPlayDateOndemand()
{
    return ask(&Store::getLastPlayDateOndemand, currentGateway(), current<OndemandDefine>()->publicKey());
}

void LocalDataManager::updateOndemandResumePosition(const OndemandStartPositionData& position)
{
    ask(&Store::updateOndemandResumePosition, currentGateway(), current<OndemandDefine>()->publicKey(), position);
}

// When the database refuses, the answer is a default-constructed position instead of an exception.
OndemandStartPositionData LocalDataManager::getOndemandResumePosition()
{
    return ask(&Store::getOndemandResumePosition, currentGateway(), current<OndemandDefine>()->publicKey());
}

void LocalDataManager::updateDocumentByDefineData()
{
    const auto define = current<DocumentDefine>();
    updateDocument(*make<localData::DocumentData>(define->documentTitle(), define->description(), define->publicKey(),
                                                  currentGateway()));
}

void LocalDataManager::updateLastPlayDateDocument()
{
    ask(&Store::updateLastPlayTimeDocument, currentGateway(), current<DocumentDefine>()->publicKey());
}

std::optional<Date> LocalDataManager::getLastPlayDateDocument()
{
    return ask(&Store::getLastPlayDateDocument, currentGateway(), current<DocumentDefine>()->publicKey());
}

void LocalDataManager::registAnsweredEnquete(const QString& amfUrl, int enqueteId)
{
    // Keeps a repeated answer from being stored twice. When the look itself fails, ask answers
    // false, so storing is still tried, and a second refusal is again only logged.
    if (!isAnsweredEnquete(amfUrl, enqueteId))
        ask(&Store::registAnsweredEnquete, amfUrl, enqueteId);
}

// Defined here so that the template ask, which lives in the header, does not need the trace there.
void LocalDataManager::report(const DatabaseError& error)
{
    DebugTrace::sendLog(u"[LocalDataManager] The database refuses: "_s + error.message());
}

}  // namespace aulivo
