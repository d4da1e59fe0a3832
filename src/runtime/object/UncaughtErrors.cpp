/*
 * Passes errors that nobody caught to a replaceable hook, or to the debug output when there is
 * none.
 */
#include "runtime/object/UncaughtErrors.h"

#include <QDebug>
#include <stdexcept>

namespace aulivo {
namespace {

UncaughtErrors::Hook& currentHook()
{
    static UncaughtErrors::Hook hook;
    return hook;
}

void callHook(const std::exception& error)
{
    // The hook is copied first, so one that calls setHook doesn't destroy itself while it runs.
    if (const auto hook = currentHook())
        hook(error);
    else
        qWarning().noquote() << "[UncaughtErrors]" << error.what();
}

}  // namespace

void UncaughtErrors::setHook(Hook hook)
{
    currentHook() = std::move(hook);
}

void UncaughtErrors::report(const std::exception_ptr& error) noexcept
{
    // The outer try also catches what the hook throws; leaving a noexcept function that way would
    // end the process.
    try {
        try {
            // An exception_ptr can't be inspected directly: throwing it again lets the catch
            // clauses sort it by type.
            std::rethrow_exception(error);
        } catch (const std::exception& known) {
            callHook(known);
        } catch (...) {
            callHook(std::runtime_error("an error of unknown kind"));
        }
    } catch (...) {
        qWarning("[UncaughtErrors] the hook itself failed");
    }
}

}  // namespace aulivo
