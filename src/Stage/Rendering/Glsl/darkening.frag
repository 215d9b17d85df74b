uniform sampler2D depths;
uniform vec4 range;     // near, far, reach in world units, pairs of samples
uniform vec4 scale;     // focal length in depth pixels, size of the depth picture, how far neighbouring pixels' samples differ
uniform vec4 limit;     // the most reach at a distance of 1

in vec2 place;
out vec4 result;

const float GoldenAngle = 2.39996;

float distanceAt(vec2 pixel)
{
    float depth = texelFetch(depths, ivec2(clamp(pixel, vec2(0.0), scale.yz - 1.0)), 0).r;
    return range.x * range.y / (range.y - depth * (range.y - range.x));
}

// Looks to both sides of a point. On a slope, one side rises as much as the other falls; in a hollow, both rise.
// That needs no normals, which depths would only give as facets.
void main()
{
    vec2 pixel = floor(place * scale.yz - 0.25) + 0.5;
    float here = distanceAt(pixel);
#ifdef SPARSE
    // One result stands for several pixels. It is that of the nearest, or shade would spill over the edges in front.
    vec2 middle = pixel;
    for (int corner = 0; corner < 4; corner++)
    {
        vec2 other = middle + (vec2(corner & 1, corner >> 1) - 0.5) * 4.0;
        float there = distanceAt(other);
        bool isInFront = there < here - 0.7 * range.z;
        pixel = isInFront ? other : pixel;
        here = isInFront ? there : here;
    }
#endif
    if (here > 0.99 * range.y)
    {
        discard;
    }

    float reach = min(range.z, limit.x * here);
    float pixelsPerUnit = scale.x / here;
    ivec2 cell = ivec2(gl_FragCoord.xy) & 1;
    float stagger = scale.w * float(2 * (cell.x ^ cell.y) + cell.y) / 4.0;
    vec2 direction = vec2(cos(3.1416 * stagger), sin(3.1416 * stagger));
    mat2 turn = mat2(cos(GoldenAngle), sin(GoldenAngle), -sin(GoldenAngle), cos(GoldenAngle));

    float hollowness = 0.0;
    for (float i = 0.0; i < range.w; i++)
    {
        // Half of the samples lie within a good quarter of the reach: creases count as much as wide hollows.
        float share = (i + 0.5 + stagger - 0.375 * scale.w) / range.w;
        float radius = max(reach * (0.04 + 0.96 * share * share), 1.5 / pixelsPerUnit);
        vec2 offset = direction * radius * pixelsPerUnit;
        vec2 rise = here - vec2(distanceAt(pixel + offset), distanceAt(pixel - offset));
        vec2 slope = rise * inversesqrt(rise * rise + radius * radius);

        // What floats far in front throws no halo on the things behind it.
        vec2 nearness = clamp(1.25 - rise / (4.0 * range.z), 0.0, 1.0);
        slope = mix(min(-slope.yx, 0.0), slope, nearness);

        // Round surfaces are drawn as flat faces. Where those meet at a slight angle is no crease.
        float depth = max(slope.x + slope.y, 0.0);
        hollowness += depth * smoothstep(0.04, 0.4, depth);
        direction = turn * direction;
    }

    result = vec4(1.0 - 0.8 * (1.0 - exp(-2.6 * hollowness / range.w)));
}
