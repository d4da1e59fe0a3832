#pragma once

#include "screens/EnterPasswordContent.h"

namespace aulivo {

/// Asks for the password of a live seminar's room.
class LiveEnterPasswordContent final : public EnterPasswordContent {
public:
    /// `password`: its SHA-1, in lower-case hexadecimal digits.
    explicit LiveEnterPasswordContent(QString password) : _password(std::move(password)) {}

protected:
    void check(const QString& entry) override;

private:
    QString _password;
};

}  // namespace aulivo
