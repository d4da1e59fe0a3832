#pragma once

#include "service/http/HttpRequest.h"
#include "service/http/HttpResponse.h"
#include "service/net/Link.h"

namespace aulivo::service {

/// Speaks HTTP over one link: request by request, each answered before the next is looked at.
class HttpConnection final : public Object {
public:
    using Answer = std::function<HttpResponse(const HttpRequest&)>;

    HttpConnection(std::shared_ptr<Link> link, Answer answer);
    ~HttpConnection() override;

    std::function<void()> onClosed;

protected:
    void initialize() override;

private:
    void answerNext();
    void send(const HttpResponse& response);

    std::shared_ptr<Link> _link;
    Answer _answer;
    HttpRequestReader _requests;
    Schedule::Ticket _next = 0;
    bool _answering = false;
};

}  // namespace aulivo::service
