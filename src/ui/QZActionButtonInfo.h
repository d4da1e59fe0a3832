/*
 * Carries the label, callback and cancel look of one button, all fixed at construction since there
 * are no setters.
 */
#pragma once

#include <QString>
#include <functional>

namespace aulivo {

/// One button of an action sheet.
class QZActionButtonInfo {
public:
    static inline const QString DEFAULT_BUTTON_LABEL = QStringLiteral("OK");

    // An empty label is replaced by the default, so label() has a text to show. An empty callback
    // is kept, so callers test it before the call.
    explicit QZActionButtonInfo(const QString& label = {}, std::function<void()> callBackMethod = {},
                                bool isCancel = false)
        : _label(label.isEmpty() ? DEFAULT_BUTTON_LABEL : label),
          _callBackMethod(std::move(callBackMethod)),
          _isCancel(isCancel)
    {
    }

    [[nodiscard]] const QString& label() const { return _label; }
    [[nodiscard]] const std::function<void()>& callBackMethod() const { return _callBackMethod; }
    [[nodiscard]] bool isCancel() const { return _isCancel; }  ///< only looks different

private:
    QString _label;
    std::function<void()> _callBackMethod;
    bool _isCancel;
};

}  // namespace aulivo
