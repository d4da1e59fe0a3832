#include "runtime/time/TimeSource.h"

namespace aulivo {
namespace {

std::function<std::unique_ptr<TimeSource>()>& maker()
{
    static std::function<std::unique_ptr<TimeSource>()> current;
    return current;
}

}  // namespace

std::unique_ptr<TimeSource> makeTimeSource()
{
    return maker() ? maker()() : makeSystemTime();
}

void setTimeSource(std::function<std::unique_ptr<TimeSource>()> make)
{
    maker() = std::move(make);
}

}  // namespace aulivo
