#pragma once

#include <QString>

#include "runtime/object/Singletons.h"

namespace aulivo {

/// Remembers the invocation whose session is being entered or is open: when it comes again meanwhile, nothing begins.
class InvokeDataManager final {
public:
    /// False for an empty text and for the remembered one. Any other is remembered from now on.
    [[nodiscard]] static bool isValidKey(const QString& key)
    {
        if (key.isEmpty() || (key == present().key && !present().isOver))
            return false;
        present() = {key};
        return true;
    }

    static void forget() { present().isOver = true; }     ///< that session has been left, or can't be entered
    static void remember() { present().isOver = false; }  ///< it is entered again after all

private:
    struct Present {
        QString key;
        bool isOver = false;
    };

    static Present& present()
    {
        return *Singletons::get<Present>([] { return std::make_shared<Present>(); });
    }
};

}  // namespace aulivo
