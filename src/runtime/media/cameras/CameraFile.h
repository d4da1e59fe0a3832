#pragma once

#include <QString>

namespace aulivo {

/// One of the machine's cameras, which the system offers as a file. Questions, orders and what goes with them are those
/// of linux/videodev2.h.
class CameraFile {
public:
    explicit CameraFile(QString path);  ///< throws Error when it can't be opened
    ~CameraFile();
    CameraFile(const CameraFile&) = delete;
    CameraFile& operator=(const CameraFile&) = delete;

    [[nodiscard]] int number() const { return _number; }

    /// False when the camera doesn't know the question.
    template <class Answer>
    [[nodiscard]] bool ask(unsigned long question, Answer& answer) const
    {
        return call(question, &answer);
    }

    /// Throws Error when the camera refuses, as while another program uses it.
    template <class Terms>
    void order(unsigned long request, Terms& terms) const
    {
        if (!call(request, &terms))
            fail();
    }
    [[noreturn]] void fail() const;  ///< says what the system has just said

private:
    bool call(unsigned long request, void* terms) const;

    QString _path;
    int _number;
};

}  // namespace aulivo
