#pragma once

#include <httplib.h>

#include <atomic>
#include <chrono>
#include <map>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

// A plain web server of files in memory, for one test.
class FileServer {
public:
    struct File {
        std::string bytes;
        int status = 200;
        bool isCut = false;    // The connection breaks in the middle.
        bool isStuck = false;  // Nothing comes after the first half.
        std::string cached;    // What a cache on the way has, for those who don't pass it by.
    };

    FileServer() {
        m_server.set_keep_alive_max_count(1);  // A kept connection would hold up the end of each test.
        const auto hand = [this](const httplib::Request& request, httplib::Response& response) {
            answer(request.path, request.has_param("time"), response);
        };
        m_server.Get("/.*", hand);
        m_server.Post("/.*", hand);
        m_url = "http://127.0.0.1:" + std::to_string(m_server.bind_to_any_port("127.0.0.1")) + "/";
        m_thread = std::thread([this] { m_server.listen_after_bind(); });
        while (!m_server.is_running()) std::this_thread::yield();
    }
    ~FileServer() {
        m_isLeaving = true;
        m_server.stop();
        m_thread.join();
    }

    const std::string& url() const { return m_url; }
    // "/a.zip"; what isn't there is a 404 with a page.
    void put(const std::string& path, File file) {
        const std::lock_guard lock(m_mutex);
        m_files[path] = std::move(file);
    }
    // The paths that were asked for since the last call.
    std::string takeAsked() {
        const std::lock_guard lock(m_mutex);
        return std::exchange(m_asked, "");
    }

private:
    void answer(const std::string& path, bool passesCaches, httplib::Response& response) {
        const std::lock_guard lock(m_mutex);
        m_asked += path + ' ';
        const auto found = m_files.find(path);
        if (found == m_files.end()) {
            response.status = 404;
            return response.set_content("<html>\r\n404 Not Found\n</html>", "text/html");
        }
        File file = found->second;
        if (!file.cached.empty() && !passesCaches) file.bytes = file.cached;
        response.status = file.status;
        if (!file.isCut && !file.isStuck) return response.set_content(file.bytes, "application/zip");
        response.set_content_provider(file.bytes.size(), "application/zip",
                                      [this, file](std::size_t sent, std::size_t, httplib::DataSink& sink) {
                                          if (sent == 0)
                                              return sink.write(file.bytes.data(), file.bytes.size() / 2);
                                          std::this_thread::sleep_for(std::chrono::milliseconds(20));
                                          return !file.isCut && !m_isLeaving && sink.is_writable();
                                      });
    }

    httplib::Server m_server;
    std::thread m_thread;
    std::string m_url;
    std::atomic<bool> m_isLeaving = false;
    std::mutex m_mutex;
    std::map<std::string, File> m_files;
    std::string m_asked;
};
