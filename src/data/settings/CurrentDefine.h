#pragma once

#include "data/settings/SeminarDefine.h"
#include "runtime/object/Singletons.h"

namespace aulivo {

/// Base of settings records of which there is one at a time: that of the last login.
template <class Self>
class CurrentDefine : public SeminarDefine {
protected:
    struct Key {};  ///< only the class itself has one, so nobody else can make a record

public:
    explicit CurrentDefine(Key) {}

    [[nodiscard]] static std::shared_ptr<Self> getInstance() { return current().record; }  ///< none before the first
    [[nodiscard]] static bool initialized() { return current().isFilled; }

    void destroy() override
    {
        current().isFilled = false;
        SeminarDefine::destroy();
    }

protected:
    struct Current {
        std::shared_ptr<Self> record;
        bool isFilled = false;
    };
    static Current& current()
    {
        return *Singletons::get<Current>([] { return std::make_shared<Current>(); });
    }

    /// A new record takes the login's result; the one before is emptied.
    static void replace(const Value& data)
    {
        if (const auto previous = current().record)
            previous->destroy();
        current().record = make<Self>(Key());
        fill(data);
    }

    /// The same record is emptied and takes the login's result.
    static void refill(const Value& data)
    {
        if (!current().record)
            current().record = make<Self>(Key());
        current().record->destroy();
        fill(data);
    }

private:
    static void fill(const Value& data)
    {
        CurrentDefine& record = *current().record;
        record.setData(data);
        current().isFilled = true;
    }
};

}  // namespace aulivo
