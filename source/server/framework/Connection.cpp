#include "server/framework/Connection.h"

#include <array>
#include <boost/asio/post.hpp>
#include <boost/asio/redirect_error.hpp>
#include <boost/asio/use_awaitable.hpp>
#include <boost/beast/core/buffers_suffix.hpp>
#include <boost/beast/core/read_size.hpp>
#include <boost/beast/core/string.hpp>

namespace server {
namespace {

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace http = beast::http;
using asio::use_awaitable;
using asio::ip::tcp;

// The time limit for receiving the head of a request, including the idle time before it, and for each part of its body
// and of the reply. Phones can be slow.
constexpr std::chrono::seconds ioTimeout(10);
constexpr std::chrono::seconds closeTimeout(1);
constexpr std::uint32_t largestHead = 16 << 10;
// Bodies are received in parts of up to this size. By default, they would be of 512 bytes, so that a large body would
// take seconds on a busy server.
constexpr std::size_t receiveBytes = 16 << 10;
// The system buffers this much of each reply. By default, it could be some megabytes.
constexpr int systemBufferBytes = 64 << 10;
constexpr char tlsHandshake = 0x16;  // the first byte of a connection with TLS

}  // namespace

asio::awaitable<void> Connection::Open(asio::ssl::context& context) {
    tcpStream.socket().set_option(tcp::no_delay(true));
    tcpStream.socket().set_option(tcp::socket::send_buffer_size(systemBufferBytes));
    tcpStream.expires_after(ioTimeout);
    buffer.commit(
        co_await tcpStream.async_read_some(buffer.prepare(beast::read_size(buffer, receiveBytes)), use_awaitable));
    if (*static_cast<const char*>(buffer.data().data()) != tlsHandshake) co_return;
    tlsStream.emplace(tcpStream, context);
    buffer.consume(co_await tlsStream->async_handshake(asio::ssl::stream_base::server, buffer.data(), use_awaitable));
}

asio::awaitable<void> Connection::ReceiveHead(HttpParser& parser) {
    parser.header_limit(largestHead);
    parser.body_limit(boost::none);
    tcpStream.expires_after(ioTimeout);
    while (!parser.is_header_done()) co_await ReceiveOrParse(parser);
}

asio::awaitable<void> Connection::ReceiveBody(HttpParser& parser, std::size_t expectedBytes) {
    if (beast::iequals(parser.get()[http::field::expect], "100-continue")) {
        const std::string head = "HTTP/1.1 100 Continue\r\n\r\n", body;
        co_await Send(head, body);
    }
    buffer.reserve(std::min(expectedBytes, receiveBytes));
    while (!parser.is_done()) {
        tcpStream.expires_after(ioTimeout);
        co_await ReceiveOrParse(parser);
    }
}

// Parses what was received. If this isn't enough, receives more.
asio::awaitable<void> Connection::ReceiveOrParse(HttpParser& parser) {
    boost::system::error_code failed = http::error::need_more;
    if (buffer.size() > 0) buffer.consume(parser.put(buffer.data(), failed));
    if (!failed) co_return;
    // Only a long line stays in the buffer: the parser limits those of the head, but not those between chunks.
    if (buffer.size() > largestHead) failed = http::error::header_limit;
    if (failed != http::error::need_more) throw boost::system::system_error(failed);
    const auto space = buffer.prepare(beast::read_size(buffer, receiveBytes));
    if (tlsStream)
        buffer.commit(co_await tlsStream->async_read_some(space, use_awaitable));
    else
        buffer.commit(co_await tcpStream.async_read_some(space, use_awaitable));
}

asio::awaitable<void> Connection::Send(const std::string& head, const std::string& body) {
    beast::buffers_suffix<std::array<asio::const_buffer, 2>> rest({asio::buffer(head), asio::buffer(body)});
    while (asio::buffer_size(rest) > 0) {
        tcpStream.expires_after(ioTimeout);
        if (tlsStream)
            rest.consume(co_await tlsStream->async_write_some(rest, use_awaitable));
        else
            rest.consume(co_await tcpStream.async_write_some(rest, use_awaitable));
    }
}

asio::awaitable<void> Connection::Finish() {
    tcpStream.expires_after(closeTimeout);
    boost::system::error_code ignored, closed;
    if (tlsStream) co_await tlsStream->async_shutdown(asio::redirect_error(use_awaitable, ignored));
    tcpStream.socket().shutdown(tcp::socket::shutdown_send);
    // Ignore what the client still sends. If the connection were closed too early, the reply could be lost.
    std::array<char, receiveBytes> rest;
    while (!closed) co_await tcpStream.async_read_some(asio::buffer(rest), asio::redirect_error(use_awaitable, closed));
}

void Connection::Close() {
    asio::post(tcpStream.get_executor(), [self = shared_from_this()] { self->tcpStream.close(); });
}

}  // namespace server
