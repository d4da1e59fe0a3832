/*
 * Keeps a list of shared actors and switches them on and off singly, by class or all together.
 * Activating and deactivating dispatch events whose listeners may change the list, so no iterator
 * into it is used across such a call.
 */
#pragma once

#include "clientAnalyzer/ClientDataActor.h"

namespace aulivo {

/// Actors in the order in which they came, each once.
template <std::derived_from<ClientDataActor> Actor>
class ClientDataActorCollection {
public:
    using Member = std::shared_ptr<Actor>;

    void add(const Member& actor)
    {
        if (std::ranges::find(_actors, actor) == _actors.end())
            _actors.push_back(actor);
    }

    void remove(const Member& actor)
    {
        const auto found = std::ranges::find(_actors, actor);
        if (found == _actors.end())
            return;
        // Keeps the actor alive until the end, even if the argument refers to the list's own
        // element, which the erasing overwrites or destroys.
        const Member removed = *found;
        removed->deactivate();
        std::erase(_actors, removed);
    }

    void start(const Member& actor)
    {
        add(actor);
        actor->activate();
    }

    void stop(const Member& actor) { actor->deactivate(); }

    void startAll() { startByClass<Actor>(); }
    void stopAll() { stopByClass<Actor>(); }

    template <class Class>  ///< or a class derived from it
    void startByClass()
    {
        // Activate is virtual, so the call through the member pointer still reaches an override.
        forEach<Class>(&ClientDataActor::activate);
    }
    template <class Class>
    void stopByClass()
    {
        forEach<Class>(&ClientDataActor::deactivate);
    }

    [[nodiscard]] const std::vector<Member>& actors() const { return _actors; }

private:
    template <class Class>
    void forEach(void (ClientDataActor::*method)())
    {
        // Goes through a copy, since an actor may be added or removed while the loop runs.
        const auto actors = _actors;
        for (const Member& actor : actors) {
            if (dynamic_cast<Class*>(actor.get()))
                (actor.get()->*method)();
        }
    }

    std::vector<Member> _actors;
};

}  // namespace aulivo
