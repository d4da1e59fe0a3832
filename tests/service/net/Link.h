#pragma once

#include <QByteArray>
#include <optional>

#include "runtime/object/Object.h"
#include "runtime/time/Schedule.h"

namespace aulivo::service {

/// One accepted connection, whatever carries its bytes, with the faults that a test wants it to have.
class Link : public Object {
public:
    ~Link() override;

    std::function<void(const QByteArray& bytes)> onBytes;
    std::function<void()> onClosed;  ///< by the client, or by a fault

    void send(const QByteArray& bytes);
    void close();  ///< once everything has gone out; nothing is heard after it
    [[nodiscard]] bool isOpen() const { return _open; }
    [[nodiscard]] qint64 bytesToSend() const { return _waiting.size() + unsentBytes(); }

    // For protocols whose clients tell now and then how much has come
    void setWindow(std::uint32_t bytes);  ///< no more goes out beyond what was acknowledged; the rest waits for that
    void acknowledged(std::uint32_t bytesSoFar);  ///< of all that went out; past its 32 bits the number begins anew

    // Faults on demand
    void setBytesPerSecond(double limit);  ///< both ways; 0: as fast as it goes
    void fallSilent();                     ///< stays open, but neither reads nor answers any more
    void speakAgain();
    void stopReading();                          ///< but it goes on sending
    virtual void dropPackets(bool dropped) = 0;  ///< of the client, so that not even its system gets an answer
    void cutAfter(qint64 bytes);                 ///< breaks off once so many more bytes have gone out

protected:
    void bytesArrived();  ///< `read` has something to give
    void lost();

    [[nodiscard]] virtual QByteArray read(qint64 most) = 0;
    virtual void write(const QByteArray& bytes) = 0;
    [[nodiscard]] virtual qint64 unsentBytes() const = 0;
    virtual void finish() = 0;  ///< closes behind what was written
    virtual void abort() = 0;
    virtual void limitReading(bool /*limited*/) {}

private:
    void sendOn();
    [[nodiscard]] qint64 roomInWindow() const;
    void flush(qint64 most);
    void take(qint64 most);
    void pump();

    QByteArray _waiting;
    std::uint32_t _sent = 0;
    std::uint32_t _acknowledged = 0;
    std::optional<std::uint32_t> _window;
    std::optional<qint64> _bytesUntilCut;
    double _bytesPerSecond = 0;
    Schedule::Ticket _nextPump = 0;
    bool _open = true;
    bool _closing = false;
    bool _silent = false;
    bool _reads = true;
};

}  // namespace aulivo::service
