#pragma once

#include <boost/asio/executor_work_guard.hpp>
#include <boost/asio/io_context.hpp>
#include <thread>
#include <vector>

namespace server {

// Runs handlers on its own threads until it is destroyed. If the system can't start a thread, the constructor throws
// std::system_error. (asio::thread_pool would wait for its other threads for ever.)
class ThreadPool {
public:
    explicit ThreadPool(int count) {
        while (std::ssize(threads) < count) threads.emplace_back([this] { io.run(); });
    }
    // Runs the remaining handlers and joins the threads.
    void Finish() {
        idle.reset();
        threads.clear();
    }

    boost::asio::io_context io;

private:
    std::vector<std::jthread> threads;
    // Keeps idle threads waiting for work. Destroyed before the threads are joined.
    boost::asio::executor_work_guard<boost::asio::io_context::executor_type> idle{io.get_executor()};
};

}  // namespace server
