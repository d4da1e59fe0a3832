/*
 * Combines each actor's own flag with one frozen flag for the whole pipeline; an actor works only
 * if its own is set and the shared one isn't.
 */
#include "clientAnalyzer/ClientDataActor.h"

#include "clientAnalyzer/ClientAnalyzerEventDispatcher.h"
#include "runtime/object/Singletons.h"

namespace aulivo {
namespace {

struct Pipeline {
    bool isFrozen = false;
};

Pipeline& pipeline()
{
    return *Singletons::get<Pipeline>([] { return std::make_shared<Pipeline>(); });
}

void freeze(bool freeze, const QString& eventType)
{
    // Exchange returns the old value, so an event goes out only on a change: a second stop in a
    // row is silent.
    if (std::exchange(pipeline().isFrozen, freeze) != freeze)
        ClientAnalyzerEventDispatcher::getInstance()->dispatchEvent(make<ClientAnalyzerEvent>(eventType));
}

}  // namespace

void ClientDataActor::stop()
{
    freeze(true, ClientAnalyzerEvent::STOP);
}

void ClientDataActor::restart()
{
    freeze(false, ClientAnalyzerEvent::RESTART);
}

void ClientDataActor::activate()
{
    _isActive = true;
    // Reported even if the actor was active already or the pipeline is frozen.
    report(ClientAnalyzerEvent::ACTIVATE);
}

void ClientDataActor::deactivate()
{
    _isActive = false;
    report(ClientAnalyzerEvent::DEACTIVATE);
}

bool ClientDataActor::isActive() const
{
    return _isActive && !pipeline().isFrozen;
}

}  // namespace aulivo
