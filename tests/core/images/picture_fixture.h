/*
 * Provides the local server and the steps that the picture tests share. A test sets a reply with
 * serve, puts a view on a page with show, and then waits for a width with comesToShow or counts
 * requests with asked.
 */
#pragma once

#include "base/clock.h"
#include "core/images/image_view.h"
#include "core/images/web_image_engine.h"
#include "support/local_server.h"
#include "support/waiting.h"
#include "ui/views/window.h"

#include <gtest/gtest.h>

// A server of pictures that can be told apart by their width.
class PictureTest : public testing::Test {
protected:
    static LocalServer::Reply picture(int width, LocalServer::Delivery delivery = LocalServer::Delivery::Whole)
    {
        QImage pixels(width, 1, QImage::Format_RGB32);
        pixels.fill(Qt::red);
        // The type is in capitals because it has to be understood in either case.
        return { .body = ui::Image(pixels).png(), .type = "IMAGE/PNG", .delivery = delivery };
    }

    QString serve(const QByteArray &path, const LocalServer::Reply &reply)
    {
        server.on(path, reply);
        return server.url(path);
    }

    int asked(const QByteArray &path, const QByteArray &method = "GET") const
    {
        // Counts one method at a time, since cached pictures are checked with HEAD requests.
        return std::ranges::count(server.requests(path), method, &LocalServer::Request::method);
    }

    static Ref<VLImageView> show(const QString &url, ui::View &page = ui::window())
    {
        const auto view = make<VLImageView>(QRectF(0, 100, 80, 80));
        // The view joins its page before it gets its address, because the page decides when a
        // download has its turn.
        page.add(view).setImageURL(url);
        return view;
    }

    static bool comesToShow(const ui::ImageView &view, int width)
    {
        return eventually([&] { return view.image().size().width() == width; });
    }

    // Long enough for a request that should not be sent to arrive.
    static void letRequestsArrive() { runFor(0.5); }

    LocalServer server;
};
