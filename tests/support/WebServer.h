/*
 * Serves canned responses over loopback to code that makes real web requests. Run accepts
 * connections on one thread and starts another for each, where Serve reads a request, asks the
 * Answer for the response and closes the connection. The Answer can therefore run on several
 * threads at once, and has to guard whatever it shares with the test. RunUntil is the counterpart
 * on the test's thread: it keeps frames going while such threads work.
 */
#pragma once

#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

#include <functional>
#include <list>
#include <string>
#include <thread>

#include "engine/Frame.h"
#include "engine/data/Text.h"
#include "support/LetTimePass.h"

namespace engine {

// A web server on a free port of this machine. Each request is handled on a thread of its own.
class WebServer {
public:
    // Returns the whole response for a path, including the headers.
    using Answer = std::function<std::string(const std::string& p_path)>;

    explicit WebServer(Answer p_answer) : answer(std::move(p_answer)), listener(socket(AF_INET, SOCK_STREAM, 0)) {
        sockaddr_in place = {};
        place.sin_family = AF_INET;
        place.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t size = sizeof(place);
        // The port in place is still 0, so the system picks a free one, which getsockname then
        // reads back.
        if (bind(listener, reinterpret_cast<sockaddr*>(&place), size) != 0 || listen(listener, 9) != 0) throw std::runtime_error("no port is free");
        getsockname(listener, reinterpret_cast<sockaddr*>(&place), &size);
        port = ntohs(place.sin_port);
        thread = std::jthread([this] { Run(); });
    }
    ~WebServer() {
        // Wakes the accept that Run is blocked in and makes it fail, which ends its loop. The
        // listener is closed after the join, so that Run can't use a handle that is no longer its
        // own.
        shutdown(listener, SHUT_RDWR);
        thread.join();
        close(listener);
    }

    std::string Address(const std::string& p_path) const { return Text("http://127.0.0.1:", port, p_path); }

    static std::string Page(const std::string& p_content) {
        return Text("HTTP/1.1 200 OK\r\nContent-Length: ", p_content.size(), "\r\n\r\n", p_content);
    }
    static std::string Redirection(const std::string& p_address) {
        return Text("HTTP/1.1 302 Found\r\nLocation: ", p_address, "\r\nContent-Length: 0\r\n\r\n");
    }

private:
    void Run() {
        // Leaving Run destroys this list, which joins the threads, so the server's destructor
        // waits for requests in progress.
        std::list<std::jthread> visits;
        for (int visitor = accept(listener, nullptr, nullptr); visitor >= 0; visitor = accept(listener, nullptr, nullptr))
            visits.emplace_back([this, visitor] { Serve(visitor); });
    }
    void Serve(int p_visitor) const {
        std::string request;
        char bytes[4096];
        // Reads up to the blank line that ends the headers, as they may come in pieces. A count of
        // 0 or less means that the visitor closed or failed.
        for (ssize_t count = 1; count > 0 && request.find("\r\n\r\n") == request.npos;) {
            count = recv(p_visitor, bytes, sizeof(bytes), 0);
            if (count > 0) request.append(bytes, static_cast<std::size_t>(count));
        }
        // In "GET /a.png HTTP/1.1" from is 4 and the next space is at 10, which gives the 6
        // characters "/a.png". Without any space, npos + 1 wraps to 0 and the path is the whole
        // request.
        const auto from = request.find(' ') + 1;
        const std::string page = answer(request.substr(from, request.find(' ', from) - from));
        for (std::size_t sent = 0; sent < page.size();) {
            // send may take only a part, hence the loop. MSG_NOSIGNAL turns a visitor who has left
            // into an error instead of a signal that would end the process.
            const ssize_t count = send(p_visitor, &page[sent], page.size() - sent, MSG_NOSIGNAL);
            if (count <= 0) break;
            sent += static_cast<std::size_t>(count);
        }
        close(p_visitor);
    }

    const Answer answer;
    const int listener;
    int port = 0;
    std::jthread thread;
};

// Runs frames until a condition holds that other threads fulfil, or until a time limit.
inline bool RunUntil(const std::function<bool()>& p_isSo) {
    // Gives up after 6000 rounds of at least 5 ms, so about 30 seconds or more.
    for (int i = 0; i < 6000 && !p_isSo(); ++i) {
        Frame::Run(0.005f);
        LetTimePass(std::chrono::milliseconds(5));
    }
    return p_isSo();
}

}  // namespace engine
