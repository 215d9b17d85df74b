namespace Stage.Web;

/// <summary>The program's one HTTP client. Routines use it through <see cref="WebTransfer"/>.</summary>
public static class WebExchange
{
    private const int MostRedirects = 5;
    private const int ChunkBytes = 64 * 1024;

    // What is meant for this machine must not go to a proxy, which would see it in the clear.
    private static readonly HttpClient Local = NewClient(useProxy: false);
    private static readonly HttpClient Remote = NewClient(useProxy: true);

    /// <summary>Whether the address is on this machine, and so can be reached without a network.</summary>
    public static bool IsLoopback(string? address) => Allowed(address) is { IsLoopback: true };

    /// <summary>Whether a call to it would be sent: https, or plain http to this machine.</summary>
    public static bool IsAllowed(string? address) => Allowed(address) is not null;

    /// <summary>For any thread. Never throws: every failure is in the reply.</summary>
    public static async Task<WebReply> Send(WebCall call, Action<float>? progress = null, CancellationToken cancellation = default)
    {
        using var whole = CancellationTokenSource.CreateLinkedTokenSource(cancellation);
        using var silence = CancellationTokenSource.CreateLinkedTokenSource(whole.Token);
        whole.CancelAfter(call.TimeLimit);
        try
        {
            return await Follow(call, progress, silence).ConfigureAwait(false);
        }
        catch (Exception) when (silence.IsCancellationRequested)
        {
            return cancellation.IsCancellationRequested
                ? new WebReply(WebFailure.Cancelled, "The request was cancelled")
                : new WebReply(WebFailure.TimedOut, "The server did not answer in time");
        }
        catch (FormatException)
        {
            return new WebReply(WebFailure.Refused, "A header of the request is malformed");
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or ArgumentException)
        {
            return new WebReply(WebFailure.Disk, error.Message);
        }
        catch (Exception error)
        {
            // Not always one of HTTP: a server that goes in the moment after it was connected to gives that of the socket.
            string reason = (error as HttpRequestException)?.HttpRequestError.ToString() ?? error.GetType().Name;
            return new WebReply(WebFailure.Connection, $"The server could not be reached ({reason})");
        }
    }

    private static Uri? Allowed(string? address) => Uri.TryCreate(address, UriKind.Absolute, out Uri? uri)
        && (uri.Scheme == Uri.UriSchemeHttps || (uri.Scheme == Uri.UriSchemeHttp && uri.IsLoopback)) ? uri : null;

    private static HttpClient NewClient(bool useProxy) => new(new SocketsHttpHandler
    {
        UseProxy = useProxy,
        UseCookies = false,
        AllowAutoRedirect = false,
        ActivityHeadersPropagator = null,
        PooledConnectionLifetime = TimeSpan.FromMinutes(5),
    })
    {
        Timeout = Timeout.InfiniteTimeSpan,
    };

    // Only a GET is led elsewhere, and its headers stay with the server that they were meant for.
    private static async Task<WebReply> Follow(WebCall call, Action<float>? progress, CancellationTokenSource silence)
    {
        for (int redirects = 0; ; redirects++)
        {
            if (Allowed(call.Address) is not { } address)
            {
                return new WebReply(WebFailure.Refused, "The address is neither https nor on this computer");
            }

            silence.CancelAfter(call.SilenceLimit);
            using HttpRequestMessage request = RequestFor(call, address);
            using HttpResponseMessage response = await (address.IsLoopback ? Local : Remote)
                .SendAsync(request, HttpCompletionOption.ResponseHeadersRead, silence.Token).ConfigureAwait(false);
            if (call.Method != HttpMethod.Get || redirects == MostRedirects || (int)response.StatusCode / 100 != 3
                || !Uri.TryCreate(address, response.Headers.Location, out Uri? next) || (next.IsLoopback && !address.IsLoopback))
            {
                return await Receive(call, response, progress, silence).ConfigureAwait(false);
            }

            bool isSameServer = next.GetLeftPart(UriPartial.Authority) == address.GetLeftPart(UriPartial.Authority);
            call = call with { Address = next.AbsoluteUri, Headers = isSameServer ? call.Headers : [] };
        }
    }

    private static HttpRequestMessage RequestFor(WebCall call, Uri address)
    {
        var request = new HttpRequestMessage(call.Method, address)
        {
            Content = call.Body is null ? null : new ByteArrayContent(call.Body),
        };
        foreach ((string name, string value) in call.Headers)
        {
            if (value.AsSpan().ContainsAny('\r', '\n'))
            {
                throw new FormatException();
            }

            if (!request.Headers.TryAddWithoutValidation(name, value))
            {
                (request.Content ??= new ByteArrayContent([])).Headers.TryAddWithoutValidation(name, value);
            }
        }

        return request;
    }

    private static async Task<WebReply> Receive(
        WebCall call, HttpResponseMessage response, Action<float>? progress, CancellationTokenSource silence)
    {
        var reply = new WebReply(WebFailure.None)
        {
            Status = (int)response.StatusCode,
            Headers = [.. response.Headers.NonValidated.Concat(response.Content.Headers.NonValidated)
                .SelectMany(header => header.Value.Select(value => (header.Key, value)))],
        };
        if (!response.IsSuccessStatusCode)
        {
            reply = reply with { Failure = WebFailure.Status, Error = $"{reply.Status} {response.ReasonPhrase}" };
        }

        WebReply tooLarge = reply with { Failure = WebFailure.TooLarge, Error = "The reply is larger than allowed" };
        if (call.TargetFile is not { } file || !reply.Succeeded)
        {
            using var memory = new MemoryStream();
            return await Copy(call, response.Content, memory, progress, silence).ConfigureAwait(false)
                ? reply with { Body = memory.ToArray() }
                : tooLarge;
        }

        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file))!);
        string draft = $"{file}.{Guid.NewGuid():N}{WebCall.DraftExtension}";
        try
        {
            using (var stream = new FileStream(draft, FileMode.CreateNew, FileAccess.Write))
            {
                if (!await Copy(call, response.Content, stream, progress, silence).ConfigureAwait(false))
                {
                    return tooLarge;
                }

                stream.Flush(flushToDisk: true);
            }

            File.Move(draft, file, overwrite: true);
            return reply;
        }
        finally
        {
            File.Delete(draft);
        }
    }

    /// <summary>False when the reply is too large.</summary>
    private static async Task<bool> Copy(
        WebCall call, HttpContent content, Stream target, Action<float>? progress, CancellationTokenSource silence)
    {
        long? expected = content.Headers.ContentLength;
        if (expected > call.SizeLimit)
        {
            return false;
        }

        using Stream source = await content.ReadAsStreamAsync(silence.Token).ConfigureAwait(false);
        byte[] chunk = new byte[ChunkBytes];
        long received = 0;
        while (await Read().ConfigureAwait(false) is > 0 and var count)
        {
            received += count;
            if (received > call.SizeLimit)
            {
                return false;
            }

            target.Write(chunk, 0, count);
            progress?.Invoke(expected > 0 ? (float)received / expected.Value : 0);
        }

        progress?.Invoke(1);
        return true;

        // A broken connection and a full disk both throw IOException; callers tell the user different things.
        async Task<int> Read()
        {
            silence.CancelAfter(call.SilenceLimit);
            try
            {
                return await source.ReadAsync(chunk, silence.Token).ConfigureAwait(false);
            }
            catch (IOException error)
            {
                throw new HttpRequestException(HttpRequestError.ResponseEnded, null, error);
            }
        }
    }
}
