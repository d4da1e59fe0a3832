#include "runtime/time/Random.h"

#include <QRandomGenerator>

namespace aulivo::random {
namespace {

std::function<double()>& source()
{
    static std::function<double()> current;
    return current;
}

}  // namespace

double next()
{
    return source() ? source()() : QRandomGenerator::global()->generateDouble();
}

void setSource(std::function<double()> newSource)
{
    source() = std::move(newSource);
}

}  // namespace aulivo::random
