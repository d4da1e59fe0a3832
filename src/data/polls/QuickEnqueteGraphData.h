#pragma once

#include <vector>

#include "data/wire.h"

namespace aulivo {

/// How often each answer to a quick poll was given.
class QuickEnqueteGraphData final : public Object {
public:
    struct Bar {
        QString answer;  ///< "1", "2", …, "YES" or "NO"
        int length = 0;
    };

    static std::shared_ptr<QuickEnqueteGraphData> create(const Value& data)  ///< of {answer: count}; none for nothing
    {
        if (data.isNothing())
            return nullptr;
        auto graph = make<QuickEnqueteGraphData>();
        constexpr std::size_t mostAnswers = limits::pollNumbers + 2;  // "YES" and "NO"
        for (const auto& [answer, count] : wire::entries(data)) {
            if (graph->source.size() < mostAnswers)
                graph->source.push_back({answer, count.toInt32()});
        }
        return graph;
    }

    std::vector<Bar> source;
};

}  // namespace aulivo
