"""Draws SVG documents as PNG, as rsvg-convert does, whose start takes ten times as long as a picture.

Reads {file: [document, scale], …} as JSON, writes the files, and answers with {file: what is wrong with its document}."""
import ctypes, json, math, os, sys
from concurrent.futures import ThreadPoolExecutor
from ctypes import POINTER, byref, c_char_p, c_double, c_int, c_size_t, c_void_p

cairo, gobject, rsvg = map(ctypes.CDLL, ['libcairo.so.2', 'libgobject-2.0.so.0', 'librsvg-2.so.2'])


class Error(ctypes.Structure):
    _fields_ = [('domain', c_int), ('code', c_int), ('message', c_char_p)]


def function(library, name, result, *arguments):
    found = getattr(library, name)
    found.restype, found.argtypes = result, arguments
    return found


fault = POINTER(POINTER(Error))
read = function(rsvg, 'rsvg_handle_new_from_data', c_void_p, c_char_p, c_size_t, fault)
measure = function(rsvg, 'rsvg_handle_get_intrinsic_size_in_pixels', c_int, c_void_p, *[POINTER(c_double)] * 2)
render = function(rsvg, 'rsvg_handle_render_document', c_int, c_void_p, c_void_p, c_double * 4, fault)
free = function(gobject, 'g_object_unref', None, c_void_p)
surface = function(cairo, 'cairo_image_surface_create', c_void_p, c_int, c_int, c_int)
context = function(cairo, 'cairo_create', c_void_p, c_void_p)
write = function(cairo, 'cairo_surface_write_to_png', c_int, c_void_p, c_char_p)
end_surface = function(cairo, 'cairo_surface_destroy', None, c_void_p)
end_context = function(cairo, 'cairo_destroy', None, c_void_p)


def draw(file, document, scale):
    text, error = document.encode(), POINTER(Error)()
    handle = read(text, len(text), byref(error))
    if not handle:
        return error.contents.message.decode().strip()
    size = c_double(), c_double()
    measure(handle, *size)
    width, height = (n.value * scale for n in size)
    page = surface(0, math.ceil(width), math.ceil(height))
    pen = context(page)
    if not render(handle, pen, (c_double * 4)(0, 0, width, height), byref(error)):
        return error.contents.message.decode().strip()
    part = f'{file}.{os.getpid()}'
    failed = write(page, part.encode())
    end_context(pen)
    end_surface(page)
    free(handle)
    if failed:
        return f'cairo says {failed}'
    os.replace(part, file)


pictures = json.load(sys.stdin)
with ThreadPoolExecutor(int(sys.argv[1])) as threads:
    faults = threads.map(lambda file: draw(file, *pictures[file]), pictures)
    print(json.dumps({file: fault for file, fault in zip(pictures, faults) if fault}))
